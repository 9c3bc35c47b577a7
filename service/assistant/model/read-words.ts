/*
 * Shows texts and thoughts in the chat as their pieces arrive, and gathers the same pieces in the
 * original list. A start opens a part, deltas lengthen it, and an end finishes a thought at once
 * but only parks a text. Sources are collected until close hands them to the parked text, so the
 * caller has to close before a call and at the finish.
 */
import type {
  LanguageModelV3Message,
  LanguageModelV3StreamPart,
  SharedV3ProviderMetadata,
} from "@ai-sdk/provider";
import type { ChatCitation } from "@/api/types";
import type { GrowingPart } from "../reply";
import type { Turn } from "../turn";

export type OriginalPart = Extract<LanguageModelV3Message, { role: "assistant" }>["content"][number];
export type StreamPart<Type extends LanguageModelV3StreamPart["type"]> = Extract<
  LanguageModelV3StreamPart,
  { type: Type }
>;

interface OpenWords {
  readonly shown: GrowingPart;
  readonly original: OriginalPart & { type: "text" | "reasoning" };
}

/** The texts and thoughts of an answer. */
export function readWords(turn: Turn, original: OriginalPart[]) {
  const open = new Map<string, OpenWords>();
  /** A complete text that waits for its citations: they may be told only after its end. */
  let ended: GrowingPart | undefined;
  let citations: ChatCitation[] = [];
  let wereSaid = false;

  const close = () => {
    // After a text-end, two sources and a tool-input-start, the text ends with two citations; a
    // second close finds nothing parked and ends nothing twice.
    ended?.end(citations.length > 0 ? { citations } : {});
    ended = undefined;
    citations = [];
  };
  return {
    close,
    wereSaid: () => wereSaid,
    begin({ type, id, providerMetadata }: StreamPart<"text-start" | "reasoning-start">) {
      close();
      const isText = type === "text-start";
      const shown = turn.begin(isText ? { type: "text", text: "" } : { type: "thinking", thinking: "" });
      const part: OpenWords["original"] = { type: isText ? "text" : "reasoning", text: "" };
      addMetadata(part, providerMetadata);
      // The list holds this very object, so later deltas and metadata change the entry in place,
      // at the position where the part began.
      original.push(part);
      open.set(keyOf(type, id), { shown, original: part });
    },
    grow({ type, id, delta, providerMetadata }: StreamPart<"text-delta" | "reasoning-delta">) {
      const words = open.get(keyOf(type, id));
      if (!words) return;
      words.original.text += delta;
      addMetadata(words.original, providerMetadata);
      if (delta) words.shown.grow(delta);
      if (type === "text-delta" && delta.trim()) wereSaid = true;
    },
    end({ type, id, providerMetadata }: StreamPart<"text-end" | "reasoning-end">) {
      const words = open.get(keyOf(type, id));
      if (!words) return;
      addMetadata(words.original, providerMetadata);
      if (type === "text-end") ended = words.shown;
      else words.shown.end();
    },
    cite(source: StreamPart<"source">) {
      if (source.sourceType !== "url") return;
      const cited_text = source.providerMetadata?.anthropic?.citedText;
      citations.push({
        document_title: source.title ?? null,
        document_url_with_citation: source.url,
        ...(typeof cited_text === "string" && { cited_text }),
      });
    },
  };
}

/** A text and a thought may bear the same id. */
function keyOf(type: string, id: string): string {
  // With id 0, "text-start" and "text-delta" both give "text 0", while "reasoning-delta" gives
  // "reasoning 0".
  return `${type.split("-", 1)} ${id}`;
}

/** A signature comes with any of a part's pieces; the last one counts. */
function addMetadata(part: OriginalPart, metadata: SharedV3ProviderMetadata | undefined): void {
  // New metadata replaces the earlier as a whole, without merging; a piece that brings none leaves
  // it standing.
  if (metadata) part.providerOptions = metadata;
}
