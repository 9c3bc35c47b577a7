/*
 * Wraps debug tools in a card, rendered as a section that takes its accessible name from the
 * heading when there is a title.
 */
import { type ReactNode, useId } from "react";
import { Card } from "@/client/kit/basics/card";

interface DebugSectionProps {
  readonly title?: string;
  readonly children: ReactNode;
}

/** One of the page's cards. */
export function DebugSection({ title, children }: DebugSectionProps) {
  // Unique per card, so several cards on one page don't share a heading id.
  const titleId = useId();
  return (
    <Card
      render={<section aria-labelledby={title && titleId} />}
      className="w-full items-start gap-3 p-4 *:max-w-full"
    >
      {title && (
        <h3 id={titleId} className="font-medium text-sm">
          {title}
        </h3>
      )}
      {children}
    </Card>
  );
}
