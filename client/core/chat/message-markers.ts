/*
 * Builds and recognises chat messages that record an event instead of words. Each marker is an
 * assistant message with a single text block whose text is a fixed constant, and some blocks carry
 * extra fields with the details. The makers share one helper, and the guards compare against the
 * same constants, so a maker and its guard must change together.
 */
import type { ChatContentBlock, ChatMessage, ChatTextBlock, User } from "@/api/types";
import { dismissedPromptsNote, isDismissedPromptsNote } from "@/shared/chat/dismissed-prompts";
import { createId } from "@/shared/identifiers";

/** Texts that stand for something that happened in the chat. They are never shown as they are. */
const RESERVED_PREFIX = "__reserved_message_";
const INTERRUPT = `${RESERVED_PREFIX}interrupt__`;
const COMPACTION = `${RESERVED_PREFIX}context_compaction_complete__`;
const MODEL_FALLBACK = `${RESERVED_PREFIX}model_fallback__`;

interface CompactionBlock extends ChatTextBlock {
  readonly contextCompactionSummary: string;
}

interface ModelFallbackBlock extends ChatTextBlock {
  readonly modelFallback: { readonly failedModel: string; readonly replacementModel: string };
}

/** The user interrupted the assistant here. */
export function makeInterruptMessage(
  createdAt: string = new Date().toISOString(),
  id?: string,
  user?: User | null,
): ChatMessage {
  // The user is set after the spread and is undefined when none was given. The role stays
  // "assistant" although the user caused the interruption.
  return { ...markerMessage(createdAt, id, { type: "text", text: INTERRUPT }), user };
}

/** The chat grew too long for the assistant and goes on from a summary. */
export function makeCompactionMessage(
  createdAt: string,
  id: string | undefined,
  contextCompactionSummary: string,
): ChatMessage {
  const block: CompactionBlock = { type: "text", text: COMPACTION, contextCompactionSummary };
  return markerMessage(createdAt, id, block);
}

/** The chosen model failed and another one answered. */
export function makeModelFallbackMessage(
  createdAt: string,
  id: string | undefined,
  failedModel: string,
  replacementModel: string,
): ChatMessage {
  const block: ModelFallbackBlock = {
    type: "text",
    text: MODEL_FALLBACK,
    modelFallback: { failedModel, replacementModel },
  };
  return markerMessage(createdAt, id, block);
}

/**
 * Tests only the prefix, so it also catches reserved texts that none of the narrower guards
 * accept, such as a compaction marker that lacks its summary.
 */
export function isReservedMessageBlock(block: ChatContentBlock): boolean {
  return block.type === "text" && block.text.startsWith(RESERVED_PREFIX);
}

export function isInterruptBlock(block: ChatContentBlock): boolean {
  return block.type === "text" && block.text === INTERRUPT;
}

/**
 * The text alone isn't enough: callers read the summary once the type is narrowed, so it must be
 * there as a string. An empty one passes.
 */
export function isCompactionBlock(block: ChatContentBlock): block is CompactionBlock {
  return (
    block.type === "text" &&
    block.text === COMPACTION &&
    "contextCompactionSummary" in block &&
    typeof block.contextCompactionSummary === "string"
  );
}

/**
 * Makes sure that the details are present, but doesn't look at the two model names inside.
 */
export function isModelFallbackBlock(block: ChatContentBlock): block is ModelFallbackBlock {
  return (
    block.type === "text" &&
    block.text === MODEL_FALLBACK &&
    "modelFallback" in block &&
    !!block.modelFallback
  );
}

/** Tells the assistant which of its questions the user closed. */
export function dismissedPromptsText(prompts: readonly string[]): ChatTextBlock {
  return { type: "text", text: dismissedPromptsNote(prompts) };
}

/**
 * Goes by the wording of the text, since these blocks carry neither the reserved prefix nor an
 * extra field.
 */
export function isDismissedPromptsBlock(block: ChatContentBlock): boolean {
  return block.type === "text" && isDismissedPromptsNote(block.text);
}

function markerMessage(createdAt: string, id: string | undefined, block: ChatTextBlock): ChatMessage {
  // A new id is made only when none is given. Passing the known id keeps a marker's place stable
  // among messages of the same time, which are ordered by id.
  return { id: id ?? createId("message"), created_at: createdAt, role: "assistant", content: [block] };
}
