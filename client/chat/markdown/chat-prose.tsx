import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import "./chat-prose.css";

interface ChatProseProps {
  /** Others end where lines become too long to read. */
  readonly fullWidth?: boolean;
  readonly singleLine?: boolean;
  readonly className?: string | undefined;
  readonly children: ReactNode;
}

/** Gives a text of the chat its type and its rhythm. */
export function ChatProse({ fullWidth = false, singleLine = false, className, children }: ChatProseProps) {
  if (singleLine) {
    return (
      <span
        data-chat-prose=""
        className={cn("prose chat-prose chat-prose-line max-w-none whitespace-nowrap", className)}
      >
        {children}
      </span>
    );
  }
  return (
    <div
      data-chat-prose=""
      className={cn(
        "prose prose-sm chat-prose whitespace-normal",
        fullWidth ? "max-w-none" : "max-w-prose",
        className,
      )}
    >
      {children}
    </div>
  );
}
