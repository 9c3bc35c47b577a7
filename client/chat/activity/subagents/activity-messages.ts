import type { ChatContentBlock } from "@/api/types";
import type { ChatMessage } from "@/client/chat/store/chat-message";

/** The service tells a chat this way that work in the background has ended. */
const TASK_NEWS = /^\[Async task (?:succeeded|failed)\] /;

/** A subagent's messages as people read them: its tasks without their small print, its result as text. */
export function normalizeActivityMessages(messages: readonly ChatMessage[]): ChatMessage[] {
  const completed = new Set(messages.flatMap(({ content }) => content.flatMap(completedTask)));
  return messages.flatMap((message) => {
    if (message.role !== "user") return withResults(message, completed);
    const [first] = message.content;
    if (first?.type === "text" && TASK_NEWS.test(first.text)) return [];
    return message.content.length > 1 ? { ...message, content: message.content.slice(0, 1) } : message;
  });
}

function completedTask(block: ChatContentBlock): string[] {
  const isCompleted =
    block.type === "tool_result" && block.name === "complete_task" && !block.is_error && !block.isRunning;
  return isCompleted ? [block.tool_use_id] : [];
}

function withResults(message: ChatMessage, completed: ReadonlySet<string>): ChatMessage {
  const isResult = (block: ChatContentBlock) =>
    block.type === "tool_use" && completed.has(block.id) && typeof block.input.result === "string";
  if (!message.content.some(isResult)) return message;
  const content = message.content.map((block) =>
    block.type === "tool_use" && isResult(block)
      ? ({ type: "text", text: String(block.input.result) } as const)
      : block,
  );
  return { ...message, content };
}
