import { AISDKError, APICallError } from "@ai-sdk/provider";
import { z } from "zod";
import { parseJson } from "@/shared/plain-values";
import type { ModelConnection } from "./model-connection";

/** `passing` failures are worth another try. */
export type ModelFailureKind = "passing" | "refused_key" | "unknown_model" | "too_long" | "other";

interface FailureDetails {
  readonly kind: ModelFailureKind;
  readonly status?: number | undefined;
  /** The provider asks for so much patience. */
  readonly retryAfterMs?: number | undefined;
}

/** Why a model didn't answer, in a sentence that may be shown and logged: without a key, and without what was sent. */
export class ModelFailure extends Error {
  readonly kind: ModelFailureKind;
  readonly status: number | undefined;
  readonly retryAfterMs: number | undefined;

  constructor(message: string, { kind, status, retryAfterMs }: FailureDetails) {
    super(message);
    this.name = "ModelFailure";
    this.kind = kind;
    this.status = status;
    this.retryAfterMs = retryAfterMs;
  }
}

const LONGEST_WORDS = 300;

const TOO_LONG =
  /context.?(length|window|size)|maximum context|prompt is too long|too many (input )?tokens|token count.*exceed|input is too long|exceeds? the (available )?context/i;

/** Words for each kind, before those of the provider. */
const REASONS: Readonly<Record<ModelFailureKind, string>> = {
  passing: "The provider has trouble answering",
  refused_key: "The provider refused the key",
  unknown_model: "The provider doesn't know this model, or the address isn't complete",
  too_long: "The conversation is too long for the model",
  other: "The provider refused the request",
};

/** The packages' own errors hold the whole conversation: this takes out of them what may be told. */
export function failureOf(error: unknown, connection: ModelConnection): ModelFailure {
  if (error instanceof ModelFailure) return error;
  if (APICallError.isInstance(error) && (error.statusCode ?? 0) >= 300) {
    const { statusCode: status = 0, responseBody, responseHeaders } = error;
    if (status < 400) {
      return new ModelFailure("The address leads on to another one. Enter that one instead.", {
        kind: "other",
        status,
      });
    }
    const words = providerWords(parseJson(responseBody ?? ""));
    const kind = kindOf(status, words);
    const retryAfterMs = readRetryAfter(responseHeaders);
    return new ModelFailure(sentence(kind, words, status, connection), { kind, status, retryAfterMs });
  }
  const inStream = streamError.safeParse(error);
  if (inStream.success && !(error instanceof Error)) {
    const { type, code, message } = inStream.data;
    const kind = TOO_LONG.test(`${code} ${message}`)
      ? "too_long"
      : REFUSALS.test(`${type}`)
        ? "other"
        : "passing";
    return new ModelFailure(sentence(kind, message, undefined, connection), { kind });
  }
  if (error instanceof Error && REFUSED_ACCOUNT.test(`${error.name} ${error.message}`)) {
    return new ModelFailure("Google refused the service account.", { kind: "refused_key" });
  }
  if (AISDKError.isInstance(error) && CANT_BE_SAID.test(error.name)) {
    const message = "The model's interface doesn't take a part of this conversation.";
    return new ModelFailure(message, { kind: "other", status: 400 });
  }
  const isUnreachable = APICallError.isInstance(error) && error.statusCode === undefined;
  const message = isUnreachable ? "Nobody answers at the model's address." : "The model's answer broke off.";
  return new ModelFailure(message, { kind: "passing" });
}

/** No token was given for it, or its private key isn't one. */
const REFUSED_ACCOUNT = /Token request failed|^DataError|^InvalidCharacterError/;
/** The packages' names for what they refuse to send. */
const CANT_BE_SAID = /UnsupportedFunctionality|InvalidPrompt|InvalidArgument/;

/** What a provider sends in the middle of an answer that it has to give up. */
const streamError = z.object({
  message: z.string(),
  type: z.string().nullish(),
  code: z.union([z.string(), z.number()]).nullish(),
});
const REFUSALS = /invalid_request|authentication|permission|not_found/;

function kindOf(status: number, words: string): ModelFailureKind {
  if (status === 413 || (status < 500 && TOO_LONG.test(words))) return "too_long";
  if (status === 401 || status === 403) return "refused_key";
  if (status === 404) return "unknown_model";
  return status === 408 || status === 429 || status >= 500 ? "passing" : "other";
}

function sentence(
  kind: ModelFailureKind,
  words: string,
  status: number | undefined,
  { credentials }: ModelConnection,
): string {
  const secret = credentials.kind === "api_key" ? credentials.apiKey : "";
  // A server may quote the key that it refuses.
  const safe = (secret ? words.replaceAll(secret, "…") : words).replace(/\s+/g, " ").trim();
  const cut = safe.length > LONGEST_WORDS ? `${safe.slice(0, LONGEST_WORDS)}…` : safe;
  const reason = status ? `${REASONS[kind]} (${status})` : REASONS[kind];
  if (!cut) return `${reason}.`;
  return `${reason}: ${cut}${/[.!?…]$/.test(cut) ? "" : "."}`;
}

const errorBody = z.object({ error: z.union([z.string(), z.object({ message: z.string() })]) });

/** Only the message that is meant for people: the rest of a body can be anything. */
function providerWords(body: unknown): string {
  const parsed = errorBody.safeParse(Array.isArray(body) ? body[0] : body);
  if (!parsed.success) return "";
  const { error } = parsed.data;
  return typeof error === "string" ? error : error.message;
}

function readRetryAfter(headers: Readonly<Record<string, string>> = {}): number | undefined {
  const inMs = Number(headers["retry-after-ms"] ?? Number.NaN);
  if (inMs >= 0) return inMs;
  const after = headers["retry-after"];
  if (!after) return undefined;
  const ms = Number.isNaN(Number(after)) ? Date.parse(after) - Date.now() : Number(after) * 1000;
  return Number.isNaN(ms) ? undefined : Math.max(ms, 0);
}
