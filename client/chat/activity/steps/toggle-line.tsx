import type { ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

interface ToggleLineProps {
  readonly expanded: boolean;
  /** The ids of the elements that it shows and hides. */
  readonly controls?: string | undefined;
  readonly onToggle: () => void;
  readonly analyticsId: string;
  /** Null for clicks that belong to no category. */
  readonly analyticsCategory?: string | null;
  readonly "aria-label"?: string | undefined;
  readonly className?: string;
  readonly children: ReactNode;
}

/** A line of text that opens what stands below it, with a chevron at its end. Draws a `button`. */
export function ToggleLine({
  expanded,
  controls,
  onToggle,
  analyticsCategory = "canvas-chat",
  className,
  children,
  ...props
}: ToggleLineProps) {
  return (
    <Button
      {...props}
      variant="base"
      size="fitContent"
      analyticsCategory={analyticsCategory ?? undefined}
      aria-expanded={expanded}
      aria-controls={controls}
      onClick={onToggle}
      className={cn(
        "max-w-full shrink gap-1 text-left text-muted-foreground text-sm hover:text-foreground active:scale-100",
        className,
      )}
    >
      {children}
      <Icon
        name="IconChevronRight"
        size={12}
        className={cn("shrink-0 transition-transform duration-200", expanded && "rotate-90")}
      />
    </Button>
  );
}
