import type { ReactNode } from "react";
import { Card } from "@/client/kit/basics/card";

interface ChatPromptCardProps {
  readonly ariaLabel: string;
  readonly icon: ReactNode;
  readonly title: string;
  readonly subtitle: string;
  /** The button that does what is asked for, or the chip that says it was done. */
  readonly children?: ReactNode;
}

/** Asks whoever reads the chat to do something. Draws a group. */
export function ChatPromptCard({ ariaLabel, icon, title, subtitle, children }: ChatPromptCardProps) {
  return (
    <Card role="group" aria-label={ariaLabel} className="my-1 w-full max-w-[420px] gap-3">
      <div className="flex items-center gap-3">
        <span className="flex shrink-0 text-icon-stroke">{icon}</span>
        <div className="posthog-sensitive min-w-0 wrap-anywhere">
          <p className="font-medium text-sm">{title}</p>
          <p className="text-secondary-foreground text-xs">{subtitle}</p>
        </div>
      </div>
      <div className="flex justify-end">{children}</div>
    </Card>
  );
}
