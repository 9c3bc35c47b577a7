/*
 * Makes requests fail or wait as the trial desk's rules say, before their operation sees them.
 * `takeFault` finds the rule, waits and builds the refusal as a web `Response`, or says "break";
 * `answerWithFault` carries that over to a Node response or cuts the socket. A caller goes on with
 * the request only when it gets false.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import { setTimeout as wait } from "node:timers/promises";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { allowance } from "../gateway/cross-origin";
import { isClientOrigin } from "../gateway/origins";
import type { Refusal } from "./trial-desk";

/**
 * The type demands a text for every numeric refusal; "break" and "not-json" have none, as they
 * don't answer in JSON.
 */
const MESSAGES: Record<Extract<Refusal, number>, string> = {
  401: "Please sign in",
  404: "Not found",
  418: "This version of Korvel is too old. Please update.",
  429: "Too many requests. Try again in a moment.",
  500: "Sorry, something went wrong. Please try again.",
  503: "The service is busy. Try again in a moment.",
};

/** What a client that was too fast is asked to wait. */
const RETRY_AFTER_SECONDS = 2;

/** Lets the trial desk's switches act on a request. True when it has been answered, or cut off. */
export async function answerWithFault(
  service: ServiceContext,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<boolean> {
  // A browser's preflight takes no rule and no delay, so the fault meets the request that follows
  // it.
  if (request.method === "OPTIONS") return false;
  const fault = await takeFault(service, request.url ?? "/", request.method ?? "GET");
  if (fault === "break") request.socket.destroy();
  else if (fault) {
    // A browser hides a cross-origin answer from its page unless the headers permit reading it,
    // and the client would see a network failure in place of this status.
    const { origin } = request.headers;
    const headers = origin && isClientOrigin(service, origin) ? allowance(origin) : {};
    response.writeHead(fault.status, { ...headers, ...Object.fromEntries(fault.headers) });
    response.end(await fault.text());
  }
  return fault !== undefined;
}

/** What the trial desk makes of a request to an address, after its delay; undefined leaves it to its operation. */
export async function takeFault(
  service: ServiceContext,
  address: string,
  method: string,
): Promise<Response | "break" | undefined> {
  const rule = service.trialDesk.takeRule(address, method);
  if (!rule) return undefined;
  // The delay comes before the refusal is looked at, so a rule with 2000 ms and no refusal only
  // makes the request two seconds late.
  if (rule.delay_ms > 0) await wait(rule.delay_ms);
  if (rule.refusal === null) return undefined;
  return rule.refusal === "break" ? "break" : refuse(rule.refusal);
}

function refuse(refusal: Exclude<Refusal, "break">): Response {
  const requestId = createId("req");
  const headers = { "x-request-id": requestId };
  // A gateway's error page, for clients that expect JSON in every answer.
  if (refusal === "not-json") {
    const page = "<html><body><h1>Bad gateway</h1></body></html>";
    return new Response(page, { status: 502, headers: { ...headers, "content-type": "text/html" } });
  }
  const body = {
    detail: MESSAGES[refusal],
    status_code: refusal,
    code: null,
    data: null,
    request_id: requestId,
  };
  // False for any other status, and spreading false adds no header.
  const wait = refusal === 429 && { "retry-after": String(RETRY_AFTER_SECONDS) };
  return Response.json(body, { status: refusal, headers: { ...headers, ...wait } });
}
