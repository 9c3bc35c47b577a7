/*
 * Turns the stream of one model answer into a single summary while the chat shows the answer
 * growing. Texts and thoughts go to one reader, calls and their results to another. Both push into
 * the same original list, which therefore keeps the order in which words began and calls were
 * completed. The finish part ends the loop and yields the summary.
 */
import type { LanguageModelV3FinishReason, LanguageModelV3Usage } from "@ai-sdk/provider";
import type { Turn } from "../turn";
import type { AnswerParts } from "./ask";
import { type ProvidersCall, type RequestedCall, readCalls } from "./read-calls";
import { type OriginalPart, readWords } from "./read-words";

export interface ReadAnswer {
  readonly calls: readonly RequestedCall[];
  readonly providersCalls: readonly ProvidersCall[];
  /**
   * True once a text held something other than white space; thoughts alone leave it false.
   */
  readonly hasWords: boolean;
  readonly end: LanguageModelV3FinishReason["unified"];
  /** The provider took a breath in long work of its own, and wants to go on. */
  readonly isPaused: boolean;
  readonly usage: LanguageModelV3Usage;
  /** Word for word, for the model itself. */
  readonly original: readonly OriginalPart[];
}

/** Lets an answer grow in the chat as it arrives. */
export async function readAnswer(turn: Turn, parts: AnswerParts): Promise<ReadAnswer> {
  const original: OriginalPart[] = [];
  const words = readWords(turn, original);
  const calls = readCalls(turn, original);
  for await (const part of parts) {
    switch (part.type) {
      case "text-start":
      case "reasoning-start":
        words.begin(part);
        break;
      case "text-delta":
      case "reasoning-delta":
        words.grow(part);
        break;
      case "text-end":
      case "reasoning-end":
        words.end(part);
        break;
      case "source":
        words.cite(part);
        break;
      case "tool-input-start":
        words.close();
        calls.begin(part.id, part.toolName);
        break;
      case "tool-input-delta":
        calls.grow(part);
        break;
      case "tool-call":
        words.close();
        calls.end(part);
        break;
      case "tool-result":
        calls.addResult(part);
        break;
      case "finish": {
        // The last text may still wait for citations, and no later part would end it in the chat.
        words.close();
        const { unified: end, raw } = part.finishReason;
        const isPaused = raw === "pause_turn";
        return { ...calls.all(), hasWords: words.wereSaid(), end, isPaused, usage: part.usage, original };
      }
    }
  }
  // A stream that stops without a finish part rejects, so a half answer isn't returned as a whole
  // one.
  throw new Error("The answer has no end");
}
