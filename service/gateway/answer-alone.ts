import type { IncomingMessage, ServerResponse } from "node:http";
import { during } from "../long-work/watch-stalls";

export type Listener = (request: IncomingMessage, response: ServerResponse) => void | Promise<void>;

/** Lets a failure end the request that met it, and nothing else: an error in a listener would end the process. */
export function answerAlone(listener: Listener) {
  return async (request: IncomingMessage, response: ServerResponse): Promise<void> => {
    try {
      // Whole addresses may carry secrets.
      const room = request.url?.split(/[?/]/, 2)[1] ?? "";
      await during(`${request.method} /${room}`, () => listener(request, response));
    } catch (error) {
      console.error(`${request.method} ${request.url?.split("?", 1)[0]} failed`, error);
      if (response.headersSent) response.destroy();
      else response.writeHead(500).end("Sorry, something went wrong. Please try again.");
    }
  };
}
