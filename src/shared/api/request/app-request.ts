/** The body of a controller's `appRequest`. Some areas add what the device already holds. */
export interface AppRequest {
  unitGuidList: string[];
}
