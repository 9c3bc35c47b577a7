import type { IncomingMessage, ServerResponse } from "node:http";
import { setTimeout as wait } from "node:timers/promises";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { allowance } from "../gateway/cross-origin";
import { isClientOrigin } from "../gateway/origins";
import type { Refusal } from "./trial-desk";

const MESSAGES: Record<401 | 404 | 418 | 500, string> = {
  401: "Please sign in",
  404: "Not found",
  418: "This version of Korvel is too old. Please update.",
  500: "Sorry, something went wrong. Please try again.",
};

/** Lets the trial desk's switches act on a request. True when it has been answered, or cut off. */
export async function answerWithFault(
  service: ServiceContext,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<boolean> {
  if (request.method === "OPTIONS") return false;
  const rule = service.trialDesk.takeRule(request.url ?? "/");
  if (!rule) return false;
  if (rule.delay_ms > 0) await wait(rule.delay_ms);
  if (rule.refusal === null) return false;
  if (rule.refusal === "break") request.socket.destroy();
  else refuse(service, request, response, rule.refusal);
  return true;
}

function refuse(
  service: ServiceContext,
  request: IncomingMessage,
  response: ServerResponse,
  refusal: Exclude<Refusal, "break">,
): void {
  const requestId = createId("req");
  const origin = request.headers.origin;
  const headers = {
    "x-request-id": requestId,
    ...(origin && isClientOrigin(service, origin) ? allowance(origin) : {}),
  };
  if (refusal === "not-json") {
    response.writeHead(502, { ...headers, "content-type": "text/html" });
    response.end("<html><body><h1>Bad gateway</h1></body></html>");
    return;
  }
  const body = {
    detail: MESSAGES[refusal],
    status_code: refusal,
    code: null,
    data: null,
    request_id: requestId,
  };
  response.writeHead(refusal, { ...headers, "content-type": "application/json" }).end(JSON.stringify(body));
}
