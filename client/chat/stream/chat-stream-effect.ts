/*
 * Works out from a single event, without reading or changing any state, what has to happen beyond
 * the chat itself. The answer is plain data or null, which lets a caller fold a whole batch first
 * and act afterwards, or ignore effects altogether.
 */
import type { ActionItemUpsertEvent, ChatEvent, ChatStreamEvent } from "@/api/types";

/** What an event asks for outside the chat's own state. */
export type ChatStreamEffect =
  | { readonly type: "title_generated"; readonly chat_id: string | null; readonly title: string }
  | { readonly type: "chat_deleted" }
  | { readonly type: "canvas_write_started"; readonly messageId: string; readonly blockIndex: number }
  | {
      readonly type: "action_item_upsert";
      readonly event: ActionItemUpsertEvent;
      /**
       * False for an entry of the history, which comes again whenever the history is read anew;
       * true for one that was just appended.
       */
      readonly isLiveEvent: boolean;
    }
  | { readonly type: "turn_end"; readonly meetingNotesReady: boolean };

/** The tools with which the assistant writes into the document. */
const WRITING_TOOLS: ReadonlySet<string> = new Set(["artifact", "str_replace"]);

export function chatStreamEventEffect(event: ChatStreamEvent): ChatStreamEffect | null {
  switch (event.event) {
    case "history_event":
      return actionItemEffect(event.data, false);
    case "event_appended":
      return actionItemEffect(event.data, true);
    case "block_open": {
      const { message_id: messageId, index: blockIndex, block } = event.data;
      // Announced when the block opens, before its content has come, and only for the two tools
      // above.
      const isWriting = block.type === "tool_use" && WRITING_TOOLS.has(block.name);
      return isWriting ? { type: "canvas_write_started", messageId, blockIndex } : null;
    }
    case "turn_end":
      // A missing or null flag counts as not ready.
      return { type: "turn_end", meetingNotesReady: event.data.recording_processing_finished === true };
    case "title_generated":
      return { type: "title_generated", chat_id: event.data.chat_id ?? null, title: event.data.title };
    case "chat_deleted":
      return { type: "chat_deleted" };
    default:
      return null;
  }
}

function actionItemEffect({ data }: ChatEvent, isLiveEvent: boolean): ChatStreamEffect | null {
  return data.type === "action_item_upsert" ? { type: "action_item_upsert", event: data, isLiveEvent } : null;
}
