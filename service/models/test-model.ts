import { MINUTE_MS } from "@/shared/durations";
import type { ModelConnection } from "./model-connection";
import { failureOf, ModelFailure } from "./model-failure";
import { openModel } from "./open-model";

/** Enough for a model that must be loaded first, and not longer than somebody waits before a dialog. */
const PATIENCE_MS = MINUTE_MS;

/**
 * Sends the model a small request and waits for its first words. A `ModelFailure` says in words for admins why there
 * were none.
 */
export async function testModel(connection: ModelConnection): Promise<void> {
  const ending = new AbortController();
  const patience = setTimeout(() => ending.abort(), PATIENCE_MS);
  try {
    const model = await openModel(connection);
    const { stream } = await model.doStream({
      prompt: [{ role: "user", content: [{ type: "text", text: "Say hello." }] }],
      // As in chats: some models refuse a limit, or one of that size.
      ...(connection.maxOutputTokens && { maxOutputTokens: connection.maxOutputTokens }),
      abortSignal: ending.signal,
    });
    for await (const part of stream) {
      if (part.type === "error") throw part.error;
      if (part.type === "text-delta" || part.type === "reasoning-delta") return;
      // It may have used up its tokens for thoughts that it doesn't show.
      if (part.type === "finish" && part.finishReason.raw) return;
    }
    throw new ModelFailure("The model answered nothing.", { kind: "other" });
  } catch (error) {
    if (ending.signal.aborted)
      throw new ModelFailure("The model didn't answer in time.", { kind: "passing" });
    throw failureOf(error, connection);
  } finally {
    clearTimeout(patience);
    ending.abort();
  }
}
