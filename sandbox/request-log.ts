/** One request as it arrived; log-in passwords and tokens are not kept. */
export interface LoggedRequest {
  number: number;
  method: string;
  /** Below the API root, as sent, with its query. */
  path: string;
  /** Whether "/api" stood in front of the path. */
  apiPrefix: boolean;
  headers: { contentType?: string; clientId?: string; customHeader?: string };
  /** Whether an Authorization header came at all, and whose it was. */
  authorized: boolean;
  login?: string;
  /** The unit whose token was used; absent for the general token. */
  unitNo?: string;
  body?: unknown;
  /** Absent while the answer is outstanding or when the connection was broken on purpose. */
  status?: number;
  fault?: string;
}

export class RequestLog {
  private entries: LoggedRequest[] = [];
  private count = 0;

  add(entry: Omit<LoggedRequest, 'number'>): LoggedRequest {
    const numbered = { number: ++this.count, ...entry };
    this.entries.push(numbered);
    return numbered;
  }

  all(): LoggedRequest[] {
    return [...this.entries];
  }

  /** Requests whose path begins with the text, letter case ignored. */
  to(pathStart: string, method?: string): LoggedRequest[] {
    const start = pathStart.toLowerCase();
    return this.entries.filter(
      (entry) => entry.path.toLowerCase().startsWith(start) && (!method || entry.method === method),
    );
  }

  clear() {
    this.entries = [];
    this.count = 0;
  }
}

/** What a body tells in the log: log-ins without their password, files by their size. */
export function loggable(body: unknown): unknown {
  if (body instanceof File) {
    return { file: body.name, size: body.size };
  }
  return typeof body === 'object' && body !== null && 'password' in body
    ? { ...body, password: '***' }
    : body;
}
