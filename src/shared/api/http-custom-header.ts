/** Describes this client to the server. The fields go out in this order. */
export interface HttpCustomHeader {
  clientName?: string;
  clientVersion?: string;
  clientID?: string;
  platform?: string;
  osVersion?: string;
  model?: string;
  manufacturer?: string;
}
