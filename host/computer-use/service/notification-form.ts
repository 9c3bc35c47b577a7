/*
 * Checks ids and event data before the service acts on them; a notification needs three
 * well-formed ids and a secret of 1 to 1024 characters.
 */
import type { ComputerUseNotification } from "@/api/types";

/**
 * Has no slash, so "request_1" passes and "../users" doesn't.
 */
const ID = /^[\w.:-]{1,256}$/;
const MAX_SECRET_LENGTH = 1024;

export function isId(value: unknown): value is string {
  return typeof value === "string" && ID.test(value);
}

/** Of an event's data, which is the service's and may be anything. */
export function isNotification(value: unknown): value is ComputerUseNotification {
  if (typeof value !== "object" || value === null) return false;
  const { requestId, chatId, runId, claimSecret } = value as Partial<Record<string, unknown>>;
  const isSecret =
    typeof claimSecret === "string" && claimSecret !== "" && claimSecret.length <= MAX_SECRET_LENGTH;
  return isId(requestId) && isId(chatId) && isId(runId) && isSecret;
}
