import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";

const variantClasses = {
  user: "rounded-xl rounded-br-sm bg-main-50 px-3 py-2",
  other: "rounded-xl rounded-bl-sm bg-muted px-3 py-2",
  assistant: "w-full",
} as const;

export type BubbleVariant = keyof typeof variantClasses;

interface MessageBubbleProps {
  readonly variant: BubbleVariant;
  /** Whether the service hasn't confirmed the message yet. */
  readonly isPending: boolean;
  readonly children: ReactNode;
}

/** The ground on which a message lies: the viewer's own is tinted, the assistant's has none. */
export function MessageBubble({ variant, isPending, children }: MessageBubbleProps) {
  return (
    <div
      className={cn(
        "posthog-sensitive flex min-w-0 max-w-full flex-col whitespace-pre-wrap wrap-anywhere",
        variantClasses[variant],
        // Most are confirmed before anybody would see it.
        isPending && "opacity-50 transition-opacity delay-300 starting:opacity-100",
      )}
    >
      {children}
    </div>
  );
}
