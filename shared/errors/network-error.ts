import { isRecord } from "@/shared/plain-values";

/** Codes that the runtimes put into the message of a request that got no answer. */
const NETWORK_CODES = [
  "ERR_INTERNET_DISCONNECTED",
  "ERR_NETWORK_CHANGED",
  "UND_ERR_CONNECT_TIMEOUT",
  "ENOTFOUND",
  "ERR_CONNECTION_REFUSED",
  "ERR_CONNECTION_RESET",
  "ERR_CONNECTION_CLOSED",
  "ERR_NAME_NOT_RESOLVED",
  "ECONNRESET",
  "ETIMEDOUT",
  "EHOSTUNREACH",
  "ENETUNREACH",
  "ENETDOWN",
  "EPIPE",
  "UND_ERR_SOCKET",
  "UND_ERR_HEADERS_TIMEOUT",
  "UND_ERR_BODY_TIMEOUT",
  "UND_ERR_DESTROYED",
  "UND_ERR_ABORTED",
  "ERR_TIMED_OUT",
  "ERR_CONNECTION_TIMED_OUT",
  "ERR_EMPTY_RESPONSE",
  "ERR_ADDRESS_UNREACHABLE",
  "ERR_PROXY_CONNECTION_FAILED",
  "ERR_TUNNEL_CONNECTION_FAILED",
];

/** A failed fetch is a plain TypeError; only its words tell it from a fault in the program. */
const FETCH_FAILURES = [
  "network error",
  "Failed to fetch",
  "fetch failed",
  "NetworkError",
  "Load failed",
  "The request was terminated",
  "The network connection was lost",
  "The Internet connection appears to be offline",
  "A server with the specified hostname could not be found",
];

/** Whether a failure, or what caused it, is the network's and not the program's. */
export function isNetworkError(value: unknown): boolean {
  return causes(value).some((cause) => {
    const { name, message } = describe(cause);
    if (name === "AbortError") return true;
    if (name === "TypeError" && (message === "terminated" || includesAny(message, FETCH_FAILURES)))
      return true;
    return includesAny(message, NETWORK_CODES);
  });
}

const DISK_FULL_CODES = ["ENOSPC", "EDQUOT"];

/** Whether a failure, or what caused it, is a full disk or an exhausted quota. */
export function isDiskFullError(value: unknown): boolean {
  return causes(value).some((cause) => {
    if (typeof cause === "string") return includesAny(cause, DISK_FULL_CODES);
    if (!isRecord(cause)) return false;
    return (
      DISK_FULL_CODES.includes(String(cause.code)) ||
      includesAny(String(cause.message ?? ""), DISK_FULL_CODES)
    );
  });
}

/** The value and its chain of causes, each once: causes can form a loop. */
function causes(value: unknown): unknown[] {
  const chain = new Set<unknown>();
  for (let next = value; next && !chain.has(next); next = isRecord(next) ? next.cause : undefined) {
    chain.add(next);
  }
  return [...chain];
}

function describe(value: unknown): { name: string; message: string } {
  if (!isRecord(value)) return { name: "", message: String(value) };
  return { name: String(value.name ?? ""), message: String(value.message ?? "") };
}

function includesAny(text: string, parts: readonly string[]): boolean {
  return parts.some((part) => text.includes(part));
}
