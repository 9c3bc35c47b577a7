/*
 * Stacks an optional identity line, made of a mark and a label, on top of a body. With `align` set
 * to "end" the same layout is mirrored: the line runs in reverse and the indent moves to the other
 * side.
 */
import type { ReactNode } from "react";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { cn } from "@/client/kit/cn";

interface ChatMessageFrameProps {
  readonly label: string;
  /** Stands before the label, 20 px wide. */
  readonly mark?: ReactNode;
  readonly align?: "start" | "end";
  /**
   * False removes the line but not the body's indent, so following messages of one author stay
   * lined up with the first.
   */
  readonly showIdentity: boolean;
  readonly className?: string | undefined;
  readonly children: ReactNode;
}

/** Puts who said something above what was said. */
export function ChatMessageFrame({
  label,
  mark,
  align = "start",
  showIdentity,
  className,
  children,
}: ChatMessageFrameProps) {
  const isAtEnd = align === "end";
  // An empty label drops the whole line, its mark included, even when `showIdentity` is true.
  const hasIdentity = showIdentity && label !== "";
  // The body's indent is the mark's width plus the gap: 20 px and 8 px make the 28 px of `pl-7` or
  // `pr-7`, at the usual root size of 16 px.
  return (
    <div
      data-slot="chat-message-frame"
      className={cn("flex w-full min-w-0 flex-col", isAtEnd ? "items-end" : "items-start", className)}
    >
      {hasIdentity && (
        <div
          data-slot="chat-message-identity"
          className={cn(
            "flex min-h-5 max-w-full items-center gap-2 text-secondary-foreground text-sm",
            isAtEnd && "flex-row-reverse text-right",
          )}
        >
          {mark && <span className="flex size-5 shrink-0 items-center justify-center">{mark}</span>}
          <TruncatedText>{label}</TruncatedText>
        </div>
      )}
      <div
        data-slot="chat-message-body"
        className={cn(
          "flex w-full min-w-0 flex-col",
          isAtEnd ? "items-end" : "items-start",
          hasIdentity && "mt-1",
          // Lines up with the label, not with the mark.
          mark && (isAtEnd ? "pr-7" : "pl-7"),
        )}
      >
        {children}
      </div>
    </div>
  );
}
