import type {
  ChatStreamEvent,
  ChatTextBlock,
  ChatThinkingBlock,
  ChatToolResultBlock,
  ChatToolUseBlock,
  ToolResultEntry,
} from "@/api/types";
import { createId } from "@/shared/identifiers";

type FinalBlock = ChatTextBlock | ChatThinkingBlock | ChatToolUseBlock;
type GrowingBlock = FinalBlock | ChatToolResultBlock;

interface Part {
  block: GrowingBlock;
  /** Of a tool call: the JSON text of its input, as far as it was sent. */
  inputText: string;
  isComplete: boolean;
}

/** A message of the assistant while it is being written. Each step answers the events that tell of it. */
export interface Reply {
  readonly id: string;
  readonly createdAt: string;
  open(block: GrowingBlock): ChatStreamEvent[];
  /** Adds to the newest part: words to a text or a thought, JSON text to the input of a tool call. */
  grow(text: string): ChatStreamEvent[];
  addResult(entry: ToolResultEntry): ChatStreamEvent[];
  close(stopMs?: number): ChatStreamEvent[];
  /** Everything until now, for somebody who comes in the middle. */
  retell(): ChatStreamEvent[];
  /** What stays when it ends here: no empty texts, no half calls, and no results that weren't final. */
  content(): FinalBlock[];
}

export function createReply(createdAt: string): Reply {
  const id = createId("message");
  const parts: Part[] = [];
  const place = () => ({ message_id: id, index: parts.length - 1 });
  const newest = () => {
    const part = parts.at(-1);
    if (!part) throw new Error("Nothing of the reply is open yet");
    return part;
  };

  return {
    id,
    createdAt,
    open(block) {
      parts.push({ block, inputText: "", isComplete: false });
      const begin: ChatStreamEvent = {
        event: "message_start",
        data: { message_id: id, created_at: createdAt },
      };
      const shown = block.type === "tool_use" ? { ...block, input: {} } : block;
      const opened: ChatStreamEvent = { event: "block_open", data: { ...place(), block: shown } };
      return parts.length === 1 ? [begin, opened] : [opened];
    },
    grow(text) {
      const part = newest();
      if (part.block.type === "tool_use") {
        part.inputText += text;
        return [
          { event: "block_patch", data: { ...place(), patch: { type: "json_chunk", json_chunk: text } } },
        ];
      }
      part.block = withText(part.block, text);
      return [{ event: "block_patch", data: { ...place(), patch: { type: "text_append", text } } }];
    },
    addResult(entry) {
      const part = newest();
      if (part.block.type !== "tool_result") throw new Error("Results go into a tool's result");
      part.block = { ...part.block, content: [...part.block.content, entry] };
      const patch = { type: "json_chunk" as const, json_chunk: JSON.stringify(entry) };
      return [{ event: "block_patch", data: { ...place(), patch } }];
    },
    close(stopMs) {
      const part = newest();
      part.isComplete = true;
      if (part.block.type === "tool_use") part.block = { ...part.block, stop_ms: stopMs };
      return [{ event: "block_close", data: { ...place(), stop_ms: stopMs } }];
    },
    retell() {
      if (parts.length === 0) return [];
      return [
        { event: "message_start", data: { message_id: id, created_at: createdAt } },
        ...parts.flatMap((part, index) => retellPart(part, { message_id: id, index })),
      ];
    },
    content: () =>
      parts.flatMap(({ block, isComplete }): FinalBlock[] => {
        if (block.type === "tool_use") return isComplete ? [block] : [];
        if (block.type === "tool_result") return [];
        return textOf(block).trim() ? [block] : [];
      }),
  };
}

function retellPart(
  { block, inputText, isComplete }: Part,
  place: { message_id: string; index: number },
): ChatStreamEvent[] {
  const events: ChatStreamEvent[] = [];
  const shown = block.type === "tool_use" ? { ...block, input: {} } : block;
  events.push({ event: "block_open", data: { ...place, block: shown } });
  if (inputText) {
    const patch = { type: "json_chunk" as const, json_chunk: inputText };
    events.push({ event: "block_patch", data: { ...place, patch } });
  }
  if (isComplete) events.push({ event: "block_close", data: place });
  return events;
}

function withText(block: GrowingBlock, text: string): GrowingBlock {
  if (block.type === "text") return { ...block, text: block.text + text };
  if (block.type === "thinking") return { ...block, thinking: block.thinking + text };
  throw new Error(`A ${block.type} doesn't grow by words`);
}

function textOf(block: ChatTextBlock | ChatThinkingBlock): string {
  return block.type === "text" ? block.text : block.thinking;
}
