import type {
  ChatCitation,
  ChatStreamEvent,
  ChatTextBlock,
  ChatThinkingBlock,
  ChatToolResultBlock,
  ChatToolUseBlock,
  ToolResultEntry,
} from "@/api/types";
import { createId } from "@/shared/identifiers";

export type FinalBlock = ChatTextBlock | ChatThinkingBlock | ChatToolUseBlock;
type GrowingBlock = FinalBlock | ChatToolResultBlock;

interface Part {
  block: GrowingBlock;
  /** The JSON text of a tool call's input, as far as it was sent. */
  inputText: string;
  /** Text that came since the last pieces were sent. */
  waiting: string;
  isComplete: boolean;
}

/** A part of a message that is being written. */
export interface GrowingPart {
  /** Adds words to a text or a thought, JSON text to the input of a tool call. */
  grow(text: string): void;
  end(known?: PartEnd): void;
}

/** Details of a part that are known only when it ends. */
export interface PartEnd {
  readonly stopMs?: number | undefined;
  /** The input of a tool call, read from its text. */
  readonly input?: Record<string, unknown>;
  readonly citations?: ChatCitation[];
}

/** A message of the assistant while it is being written. All who follow the chat see it grow. */
export interface Reply {
  readonly id: string;
  readonly createdAt: string;
  begin(block: FinalBlock): GrowingPart;
  /** Shows what a tool answers while it still runs. */
  showResult(toolUseId: string, entry: ToolResultEntry): void;
  /** Everything until now, for somebody who comes in the middle. */
  retell(): ChatStreamEvent[];
  /** Ends it, and answers what stays: no empty texts, no half calls, and no results that weren't final. */
  end(): FinalBlock[];
}

/** Pieces that come within so long travel together: no window draws faster. The first one never waits. */
const PIECE_PACE_MS = 20;

export function createReply(createdAt: string, tell: (event: ChatStreamEvent) => void): Reply {
  const id = createId("message");
  const parts: Part[] = [];
  let pace: NodeJS.Timeout | undefined;

  const open = (block: GrowingBlock): Part => {
    sendWaiting();
    const part = { block, inputText: "", waiting: "", isComplete: false };
    if (parts.length === 0) tell({ event: "message_start", data: { message_id: id, created_at: createdAt } });
    parts.push(part);
    tell({ event: "block_open", data: { ...placeOf(part), block: shownAtFirst(block) } });
    return part;
  };
  const placeOf = (part: Part) => ({ message_id: id, index: parts.indexOf(part) });

  const sendWaiting = () => {
    let wasSent = false;
    for (const part of parts) {
      if (!part.waiting) continue;
      tell({ event: "block_patch", data: { ...placeOf(part), patch: addText(part, part.waiting) } });
      part.waiting = "";
      wasSent = true;
    }
    return wasSent;
  };
  const keepPace = () => {
    pace = setTimeout(() => {
      pace = undefined;
      if (sendWaiting()) keepPace();
    }, PIECE_PACE_MS);
  };

  return {
    id,
    createdAt,
    begin(block) {
      const part = open(block);
      return {
        grow(text) {
          part.waiting += text;
          if (pace) return;
          sendWaiting();
          keepPace();
        },
        end({ stopMs, input, citations } = {}) {
          sendWaiting();
          part.isComplete = true;
          if (part.block.type === "tool_use") {
            part.block = { ...part.block, ...(input && { input }), stop_ms: stopMs };
          }
          if (part.block.type === "text" && citations) part.block = { ...part.block, citations };
          tell({ event: "block_close", data: { ...placeOf(part), stop_ms: stopMs } });
        },
      };
    },
    showResult(tool_use_id, entry) {
      const known = parts.find(({ block }) => isResultOf(block, tool_use_id));
      const part = known ?? open({ type: "tool_result", tool_use_id, content: [], isRunning: true });
      if (part.block.type === "tool_result") {
        part.block = { ...part.block, content: [...part.block.content, entry] };
      }
      const patch = { type: "json_chunk" as const, json_chunk: JSON.stringify(entry) };
      tell({ event: "block_patch", data: { ...placeOf(part), patch } });
    },
    retell() {
      // Who is here already hears what waits as a piece of its own.
      sendWaiting();
      if (parts.length === 0) return [];
      return [
        { event: "message_start", data: { message_id: id, created_at: createdAt } },
        ...parts.flatMap((part) => retellPart(part, placeOf(part))),
      ];
    },
    end() {
      clearTimeout(pace);
      for (const part of parts) addText(part, part.waiting);
      return parts.flatMap(({ block, isComplete }): FinalBlock[] => {
        if (block.type === "tool_use") return isComplete ? [block] : [];
        if (block.type === "tool_result") return [];
        return textOf(block).trim() ? [block] : [];
      });
    },
  };
}

type Patch = Extract<ChatStreamEvent, { event: "block_patch" }>["data"]["patch"];

function addText(part: Part, text: string): Patch {
  const { block } = part;
  if (block.type === "text") part.block = { ...block, text: block.text + text };
  else if (block.type === "thinking") part.block = { ...block, thinking: block.thinking + text };
  else {
    part.inputText += text;
    return { type: "json_chunk", json_chunk: text };
  }
  return { type: "text_append", text };
}

function retellPart(
  { block, inputText, isComplete }: Part,
  place: { message_id: string; index: number },
): ChatStreamEvent[] {
  const events: ChatStreamEvent[] = [];
  events.push({ event: "block_open", data: { ...place, block: shownAtFirst(block) } });
  if (inputText) {
    const patch = { type: "json_chunk" as const, json_chunk: inputText };
    events.push({ event: "block_patch", data: { ...place, patch } });
  }
  if (isComplete) events.push({ event: "block_close", data: place });
  return events;
}

/** The input of a call grows like a text. */
function shownAtFirst(block: GrowingBlock): GrowingBlock {
  return block.type === "tool_use" ? { ...block, input: {} } : block;
}

function isResultOf(block: GrowingBlock, toolUseId: string): boolean {
  return block.type === "tool_result" && block.tool_use_id === toolUseId;
}

function textOf(block: ChatTextBlock | ChatThinkingBlock): string {
  return block.type === "text" ? block.text : block.thinking;
}
