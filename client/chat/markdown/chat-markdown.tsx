import type { ChatCitation } from "@/api/types";
import { ChatMarkdownBody } from "./chat-markdown-body";
import { ChatProse } from "./chat-prose";

export interface ChatMarkdownProps {
  readonly content: string;
  /** The sources to which the text's numbered references lead, in the order of their numbers. */
  readonly citations?: readonly ChatCitation[] | undefined;
  readonly isStreaming?: boolean | undefined;
  /** Texts that are no messages leave it out. */
  readonly isUserMessage?: boolean | undefined;
  /** Keeps the whole text on one line, as previews need it. */
  readonly singleLine?: boolean | undefined;
  readonly className?: string | undefined;
}

/** The text of a message, a thought or an activity. Draws a `div`, or a `span` on a single line. */
export function ChatMarkdown({ content, className, singleLine = false, ...body }: ChatMarkdownProps) {
  return (
    <ChatProse fullWidth={body.isUserMessage === false} singleLine={singleLine} className={className}>
      <ChatMarkdownBody {...body} content={content.trim()} singleLine={singleLine} />
    </ChatProse>
  );
}
