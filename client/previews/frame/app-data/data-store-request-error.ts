import type { ApiError } from "@/api/types";

interface Reason {
  readonly code?: string | null | undefined;
  /** Where in the sent data the fault lies. */
  readonly pointer?: string | null | undefined;
}

/** Why an app didn't get what it asked of its data store. All of it is told to the app. */
export class DataStoreRequestError extends Error {
  override readonly name = "DataStoreRequestError";
  readonly code: string | null;
  readonly pointer: string | null;

  constructor(message: string, { code, pointer }: Reason = {}) {
    super(message);
    this.code = code ?? null;
    this.pointer = pointer ?? null;
  }
}

/** What the service's refusal is to the app; `fallback` where it gives no reason. */
export function refusedRequest({ detail, code, data }: ApiError, fallback: string): DataStoreRequestError {
  if (Array.isArray(detail)) {
    // A location begins with the part of the request that it lies in.
    const items = detail.map(({ loc = [], msg }) => `${loc.slice(1).join(".")}: ${msg}`);
    return new DataStoreRequestError(`Invalid request: ${items.join("; ")}`, { code: "invalid_payload" });
  }
  const pointer = typeof data?.pointer === "string" ? data.pointer : null;
  return new DataStoreRequestError(detail || fallback, { code, pointer });
}
