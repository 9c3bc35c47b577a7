import type { ValidationItem } from "@/api/types";

interface ErrorExtras {
  /** Machine-readable reason, as the contract lists it for the operation. */
  readonly code?: string;
  readonly data?: Record<string, unknown>;
  /** The header of that name: when to try again. */
  readonly retryAfter?: string | undefined;
}

/** An expected refusal: thrown anywhere in a handler, it reaches the client as an `ApiError`. */
export class ServiceError extends Error {
  readonly status: number;
  readonly detail: string | ValidationItem[];
  readonly extras: ErrorExtras;

  constructor(status: number, detail: string | ValidationItem[], extras: ErrorExtras = {}) {
    super(typeof detail === "string" ? detail : detail.map((item) => item.msg).join("; "));
    this.status = status;
    this.detail = detail;
    this.extras = extras;
  }
}

export function notFound(what: string, code?: string): ServiceError {
  return new ServiceError(404, `${what} not found`, { code });
}

export function forbidden(detail: string, code?: string): ServiceError {
  return new ServiceError(403, detail, { code });
}
