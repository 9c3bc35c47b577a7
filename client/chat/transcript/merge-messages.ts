import type { ChatCitation, ChatContentBlock } from "@/api/types";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { isDismissedPromptsBlock, isReservedMessageBlock } from "@/client/core/chat/message-markers";
import { appendCitationMarkers } from "./citation-markers";
import { hasInlineComponents } from "./inline-components";

const PARAGRAPH_END = "\n\n";

/** One or several messages that people read as one. */
export interface DisplayedMessage extends ChatMessage {
  /** An id for each part of the content. It stays when older messages come in that belong to the same answer. */
  readonly blockIds: readonly string[];
  readonly reactionMessages: readonly ChatMessage[];
}

/** An answer can come in several messages; those that follow each other read as one text. */
export function mergeAssistantTextMessages(messages: readonly ChatMessage[]): DisplayedMessage[] {
  const merged: DisplayedMessage[] = [];
  let run: ChatMessage[] = [];
  const endRun = () => {
    const [first] = run;
    if (first) merged.push({ ...first, ...joinTexts(run), reactionMessages: run });
    run = [];
  };
  for (const message of messages) {
    if (message.role === "assistant" && message.content.some(isWords)) {
      run.push(message);
    } else {
      endRun();
      const blockIds = message.content.map((_, place) => blockId(message, place));
      merged.push({ ...message, blockIds, reactionMessages: [message] });
    }
  }
  endRun();
  return merged;
}

function joinTexts(messages: readonly ChatMessage[]): Pick<DisplayedMessage, "content" | "blockIds"> {
  const content: ChatContentBlock[] = [];
  const blockIds: string[] = [];
  let text = "";
  let textId = "";
  let citations: ChatCitation[] = [];
  const endText = () => {
    if (text !== "") {
      content.push({ type: "text", text, ...(citations.length > 0 && { citations }) });
      blockIds.push(textId);
    }
    text = "";
    citations = [];
  };
  const blocks = messages.flatMap((message) =>
    message.content.map((block, place) => ({ block, place, id: blockId(message, place) })),
  );
  for (const { block, place, id } of blocks) {
    if (block.type === "text" && !isReservedMessageBlock(block)) {
      // Another message begins anew, unless a space says that it goes on with the sentence.
      if (place === 0 && /\S$/.test(text) && /^\S/.test(block.text)) {
        // What people do with a form is kept by its id, which must not depend on the messages before.
        if (hasInlineComponents(block.text)) endText();
        else text += PARAGRAPH_END;
      }
      if (text === "") textId = id;
      const added = block.citations ?? [];
      const numbers = added.map((_, index) => citations.length + index + 1);
      text += numbers.length > 0 ? appendCitationMarkers(block.text, numbers) : block.text;
      citations = [...citations, ...added];
    } else {
      endText();
      content.push(block);
      blockIds.push(id);
    }
  }
  endText();
  return { content, blockIds };
}

function blockId({ id }: ChatMessage, place: number): string {
  return `${id}-${place}`;
}

function isWords(block: ChatContentBlock): boolean {
  return block.type === "text" && !isReservedMessageBlock(block) && !isDismissedPromptsBlock(block);
}
