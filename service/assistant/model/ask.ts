import { setTimeout as wait } from "node:timers/promises";
import type {
  LanguageModelV3,
  LanguageModelV3CallOptions,
  LanguageModelV3FinishReason,
  LanguageModelV3StreamPart,
} from "@ai-sdk/provider";
import type { ModelConnection } from "../../models/model-connection";
import { failureOf, ModelFailure } from "../../models/model-failure";

export type AnswerParts = AsyncIterable<LanguageModelV3StreamPart>;

/** So often a model is asked when its provider has trouble. */
const TRIES = 4;
const FIRST_WAIT_MS = 500;
/** A provider that wants more patience than this says no for now. */
const LONGEST_WAIT_MS = 120_000;

export interface Asked {
  readonly model: LanguageModelV3;
  readonly connection: ModelConnection;
  readonly options: LanguageModelV3CallOptions;
  readonly signal: AbortSignal;
  /**
   * Called when an answer broke off: the part of it that came is given up, and the model will be asked anew after a
   * while.
   */
  readonly onTrouble: () => void;
  readonly onTryAgain: () => void;
}

/** Asks a model and reads its answer, from the beginning again when the provider has trouble or the stream breaks. */
export async function ask<Answer>(
  { model, connection, options, signal, onTrouble, onTryAgain }: Asked,
  read: (parts: AnswerParts) => Promise<Answer>,
): Promise<Answer> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await read(answerOf(model, { ...options, abortSignal: signal }, connection));
    } catch (error) {
      signal.throwIfAborted();
      if (!(error instanceof ModelFailure) || error.kind !== "passing" || attempt === TRIES) throw error;
      const waitMs = error.retryAfterMs ?? FIRST_WAIT_MS * 2 ** (attempt - 1);
      if (waitMs > LONGEST_WAIT_MS) throw error;
      onTrouble();
      await wait(waitMs, undefined, { signal });
      onTryAgain();
    }
  }
}

/** Everything that goes wrong at the provider is thrown as a `ModelFailure`; so is an answer without an end. */
async function* answerOf(
  model: LanguageModelV3,
  options: LanguageModelV3CallOptions,
  connection: ModelConnection,
): AnswerParts {
  let stream: AsyncIterator<LanguageModelV3StreamPart> | undefined;
  const next = async () => {
    try {
      stream ??= (await model.doStream(options)).stream[Symbol.asyncIterator]();
      const { done, value } = await stream.next();
      if (done) throw brokenOff();
      if (value.type === "error") throw value.error;
      if (value.type === "finish") checkEnd(value.finishReason);
      return value;
    } catch (error) {
      throw failureOf(error, connection);
    }
  };
  try {
    for (;;) {
      const part = await next();
      yield part;
      if (part.type === "finish") return;
    }
  } finally {
    // Nobody listens to the rest of an answer that was given up.
    stream?.return?.().catch(() => {});
  }
}

function checkEnd({ unified, raw }: LanguageModelV3FinishReason): void {
  if (raw === "model_context_window_exceeded") {
    throw new ModelFailure("The conversation is too long for the model.", { kind: "too_long" });
  }
  // The packages say "other" when the provider never gave a reason.
  if (unified === "error" || (unified === "other" && raw === undefined)) throw brokenOff();
}

function brokenOff(): ModelFailure {
  return new ModelFailure("The model's answer broke off.", { kind: "passing" });
}
