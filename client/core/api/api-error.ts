import type { ApiError } from "@/api/types";
import { isRecord } from "@/shared/plain-values";

/** Why a request failed: the service's answer, or the error of a request that got none. */
export type RequestFailure = ApiError | Error;

export const GENERIC_ERROR_MESSAGE = "Sorry, something went wrong. Please try again.";

/** What a person is told about a failure. */
export function getErrorMessage(error: unknown, fallback: string = GENERIC_ERROR_MESSAGE): string {
  const detail = memberOf(error, "detail");
  if (typeof detail === "string") return detail;
  if (!Array.isArray(detail)) return fallback;
  return validationMessage(detail[0]) || fallback;
}

/** The status of the answer itself: a cause isn't asked. */
export function getErrorStatusCode(error: unknown): number | null {
  const status = isRecord(error) ? error.status_code : undefined;
  return typeof status === "number" ? status : null;
}

export function isClientError(error: unknown): boolean {
  const status = getErrorStatusCode(error);
  return status !== null && status >= 400 && status <= 499;
}

export function isNotFoundError(error: unknown): boolean {
  return getErrorStatusCode(error) === 404;
}

export function isForbiddenError(error: unknown): boolean {
  return getErrorStatusCode(error) === 403;
}

/** Whoever ends a request needn't be told that it ended. */
export function isAbort(error: unknown): boolean {
  return error instanceof Error && error.name === "AbortError";
}

/** The machine-readable reason, such as "model_disabled". */
export function getErrorCode(error: unknown): string | null {
  const code = memberOf(error, "code");
  return typeof code === "string" && code !== "" ? code : null;
}

/** The thing isn't there any more, or not for this person. */
export function isOutOfReach(error: unknown): boolean {
  return isNotFoundError(error) || isForbiddenError(error);
}

export function isCanvasAccessNotAllowedError(error: unknown): boolean {
  return getErrorCode(error) === "canvas_access_not_allowed";
}

export function isAccountDisabledError(error: unknown): boolean {
  return getErrorCode(error) === "account_disabled";
}

export function isModelDisabledError(error: unknown): boolean {
  return getErrorCode(error) === "model_disabled";
}

/** The extra data of the reason. */
export function getErrorData(error: unknown): unknown {
  return memberOf(error, "data") ?? null;
}

/** What support needs to find the request again. */
export function getRequestId(error: unknown): string | null {
  const id = memberOf(error, "request_id");
  return typeof id === "string" ? id : null;
}

/** A member of the failure or, when it has none, of what caused it. */
function memberOf(error: unknown, name: string): unknown {
  if (!isRecord(error)) return undefined;
  if (name in error) return error[name];
  return isRecord(error.cause) ? error.cause[name] : undefined;
}

/** "value is too long" names the value: "Launch plan is too long". */
function validationMessage(item: unknown): string {
  if (!isRecord(item) || typeof item.msg !== "string") return "";
  const hasInput = item.input !== undefined && item.input !== null;
  return hasInput && item.msg.startsWith("value")
    ? item.msg.replace("value", () => printable(item.input))
    : item.msg;
}

function printable(input: unknown): string {
  return typeof input === "object" ? JSON.stringify(input) : String(input);
}
