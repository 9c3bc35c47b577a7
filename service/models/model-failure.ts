/** Why a model didn't answer, in words that may be shown: never a key, never what was sent. */
export class ModelFailure extends Error {
  readonly kind: ModelFailureKind;
  readonly status: number | undefined;
  /** The provider asks for so much patience. */
  readonly retryAfterMs: number | undefined;

  constructor(
    message: string,
    details: { kind: ModelFailureKind; status?: number | undefined; retryAfterMs?: number | undefined },
  ) {
    super(message);
    this.kind = details.kind;
    this.status = details.status;
    this.retryAfterMs = details.retryAfterMs;
  }
}

/** `passing` failures are worth another try. */
export type ModelFailureKind = "passing" | "refused_key" | "unknown_model" | "too_long" | "other";
