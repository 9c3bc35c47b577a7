/*
 * Picks the row for a single transcript step by the type of its block: tool calls go to the tool
 * row, thinking blocks to the thought view.
 */
import type { ChatThinkingBlock } from "@/api/types";
import { ThinkingBlock } from "@/client/chat/activity/thinking/thinking-block";
import type { ChatToolUseBlock } from "@/client/chat/store/chat-message";
import type { ChatTranscriptItem } from "@/client/chat/transcript/transcript-item";
import { type ToolCallField, ToolCallRow } from "./tool-call-row";

interface ChatToolUseItemProps extends Pick<ChatTranscriptItem, ToolCallField | "childItems"> {
  readonly block: ChatThinkingBlock | ChatToolUseBlock;
  /** The transcript item's id. */
  readonly messageId: string;
  readonly chatId: string;
}

/** One step of the assistant as a row of its own. */
export function ChatToolUseItem({ block, messageId, childItems, ...call }: ChatToolUseItemProps) {
  // The message id and child items are taken out of the rest props above, because only a thought
  // uses them. What remains in call, chatId included, goes to the tool row as it is.
  if (block.type === "tool_use") return <ToolCallRow {...call} block={block} />;
  return (
    <ThinkingBlock
      content={block}
      done={call.done ?? false}
      childItems={childItems}
      messageId={messageId}
      chatId={call.chatId}
    />
  );
}
