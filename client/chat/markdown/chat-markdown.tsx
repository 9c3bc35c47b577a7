import type { ChatCitation } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { Markdown } from "@/client/kit/markdown/markdown";

export interface ChatMarkdownProps {
  readonly content: string;
  /** What the text's references refer to, in the order of their numbers. */
  readonly citations?: readonly ChatCitation[] | undefined;
  readonly isStreaming?: boolean | undefined;
  /** Texts that are no messages leave it out. */
  readonly isUserMessage?: boolean | undefined;
  /** Keeps the whole text on one line, as previews need it. */
  readonly singleLine?: boolean | undefined;
  readonly className?: string | undefined;
}

/** The text of a message, a thought or an activity. */
export function ChatMarkdown({ content, className }: ChatMarkdownProps) {
  return (
    <div className={cn("korvel-markdown", className)}>
      <Markdown>{content.trim()}</Markdown>
    </div>
  );
}
