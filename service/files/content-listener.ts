import type { IncomingMessage, ServerResponse } from "node:http";
import type { ServiceContext } from "../context";

export function createContentListener(_service: ServiceContext) {
  return (_request: IncomingMessage, response: ServerResponse) => {
    response.writeHead(404).end();
  };
}
