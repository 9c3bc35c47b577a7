/*
 * Draws one choice in a list of trigger types, with a title, an optional subtitle and room for
 * something at the right end. It holds no state: whether it is expanded comes from the caller.
 */
import type { ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";

interface TriggerTypeOptionProps {
  readonly title: string;
  readonly subtitle?: string | null | undefined;
  readonly trailing?: ReactNode;
  /** The first choices stand out from what unfolds under them. */
  readonly size?: "large" | "compact";
  /**
   * Leave undefined for an option that unfolds nothing, since React then omits `aria-expanded`.
   * `false` announces it as collapsed.
   */
  readonly isExpanded?: boolean;
  readonly onClick: () => void;
}

/** A kind of trigger to choose, with what it does. Draws a `button`. */
export function TriggerTypeOption({
  title,
  subtitle,
  trailing,
  size = "compact",
  isExpanded,
  onClick,
}: TriggerTypeOptionProps) {
  // `whitespace-normal` lets long text wrap, and the growing text column pushes `trailing` to the
  // right.
  return (
    <Button
      variant="ghost"
      size="fitContent"
      analyticsId="pick-trigger-type"
      analyticsCategory={size === "compact" ? "agent-triggers" : undefined}
      aria-expanded={isExpanded}
      onClick={onClick}
      className={cn(
        "w-full justify-start gap-3 whitespace-normal text-left font-normal text-sm",
        size === "large" ? "border border-border p-3 hover:border-border-strong" : "px-3 py-2",
        isExpanded && "bg-accent",
      )}
    >
      <span className="flex min-w-0 flex-1 flex-col">
        <span className="font-medium">{title}</span>
        {subtitle && <span className="text-secondary-foreground text-xs">{subtitle}</span>}
      </span>
      {trailing}
    </Button>
  );
}
