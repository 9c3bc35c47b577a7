import type { IncomingMessage, ServerResponse } from "node:http";

/** Answers every address that isn't the service's own with a page of the client or one of its files. */
export interface Pages {
  handle(request: IncomingMessage, response: ServerResponse): void | Promise<void>;
  close(): Promise<void>;
}
