/*
 * Checks the shape of a claimed request step by step: its type, token and scope, then its
 * arguments, then what its type demands. The first complaint is returned as text, and nothing is
 * changed or carried out.
 */
import { isRecord } from "@/shared/plain-values";

export const INCOMPLETE_REQUEST = "The Computer Use request is incomplete.";

/**
 * The anchors make the whole name count: "get_window_state" passes, while an empty name or one
 * with a space or a slash doesn't.
 */
const OPERATION_NAME = /^[\w.-]{1,128}$/;

/** What is wrong with a claimed request, which may be anything. Null when it can be carried out. */
export function validateComputerUseRequest(request: unknown): string | null {
  if (!isRecord(request) || !hasKnownOrigin(request)) return INCOMPLETE_REQUEST;
  const { request_type: type, action, arguments: args, capture_after: capture } = request;
  if (args !== undefined && !isRecord(args)) return "The Computer Use arguments must be an object.";
  if (type === "catalog") {
    // Empty arguments are as good as none: {} passes here, {"pid":1} doesn't.
    const asksForMore = action !== undefined || Object.keys(args ?? {}).length > 0;
    return asksForMore ? "The Computer Use catalog request is invalid." : null;
  }
  if (type !== "action" || !isOperation(request)) return INCOMPLETE_REQUEST;
  // A capture has the shape of an action: { action: "get_window_state" } passes, the bare name as
  // a string doesn't.
  const isCaptureFine = capture === undefined || isOperation(capture);
  return isCaptureFine ? null : "The Computer Use capture_after operation is invalid.";
}

function hasKnownOrigin(request: Readonly<Record<string, unknown>>): boolean {
  const { request_type: type, execution_token: token, account_scope: scope } = request;
  return (type === "catalog" || type === "action") && isText(token, 32, 128) && isText(scope, 3, 256);
}

function isOperation(value: unknown): boolean {
  if (!isRecord(value)) return false;
  const { action, arguments: args } = value;
  return typeof action === "string" && OPERATION_NAME.test(action) && (args === undefined || isRecord(args));
}

/**
 * Both ends belong to the range: a token of 32 characters passes, one of 31 doesn't.
 */
function isText(value: unknown, shortest: number, longest: number): boolean {
  return typeof value === "string" && value.length >= shortest && value.length <= longest;
}
