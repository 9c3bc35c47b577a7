import type { ChatCitation, ChatContentBlock } from "@/api/types";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { isDismissedPromptsBlock, isReservedMessageBlock } from "@/client/core/chat/message-markers";
import { appendCitationMarkers } from "./citation-markers";

const PARAGRAPH_END = "\n\n";

/** One or several messages that people read as one. */
export interface DisplayedMessage extends ChatMessage {
  readonly reactionMessages: readonly ChatMessage[];
}

/** An answer can come in several messages; those that follow each other read as one text. */
export function mergeAssistantTextMessages(messages: readonly ChatMessage[]): DisplayedMessage[] {
  const merged: DisplayedMessage[] = [];
  let run: ChatMessage[] = [];
  const endRun = () => {
    const [first] = run;
    if (first) merged.push({ ...first, content: joinTexts(run), reactionMessages: run });
    run = [];
  };
  for (const message of messages) {
    if (message.role === "assistant" && message.content.some(isWords)) {
      run.push(message);
    } else {
      endRun();
      merged.push({ ...message, reactionMessages: [message] });
    }
  }
  endRun();
  return merged;
}

function joinTexts(messages: readonly ChatMessage[]): ChatContentBlock[] {
  const content: ChatContentBlock[] = [];
  let text = "";
  let citations: ChatCitation[] = [];
  const endText = () => {
    if (text !== "") content.push({ type: "text", text, ...(citations.length > 0 && { citations }) });
    text = "";
    citations = [];
  };
  const blocks = messages.flatMap(({ content: own }) => own.map((block, place) => ({ block, place })));
  for (const { block, place } of blocks) {
    if (block.type === "text" && !isReservedMessageBlock(block)) {
      // Another message begins anew, unless a space says that it goes on with the sentence.
      if (place === 0 && /\S$/.test(text) && /^\S/.test(block.text)) text += PARAGRAPH_END;
      const added = block.citations ?? [];
      const numbers = added.map((_, index) => citations.length + index + 1);
      text += numbers.length > 0 ? appendCitationMarkers(block.text, numbers) : block.text;
      citations = [...citations, ...added];
    } else {
      endText();
      content.push(block);
    }
  }
  endText();
  return content;
}

function isWords(block: ChatContentBlock): boolean {
  return block.type === "text" && !isReservedMessageBlock(block) && !isDismissedPromptsBlock(block);
}
