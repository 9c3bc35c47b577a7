import { cn } from "@/client/kit/cn";

/** Says that there is news. The caller gives size and place. */
export function ChangelogUnreadDot({ className }: { readonly className?: string }) {
  return <span className={cn("rounded-full bg-primary", className)} />;
}

interface ChangelogTimelineDotProps {
  /** Draws the line to the row below. */
  readonly hasNext?: boolean;
  readonly isNew?: boolean;
}

/** A row's place on the timeline of news. */
export function ChangelogTimelineDot({ hasNext = false, isNew = false }: ChangelogTimelineDotProps) {
  return (
    <span
      aria-hidden
      className={cn(
        "relative flex size-4 shrink-0 items-center justify-center",
        hasNext && "after:absolute after:top-4 after:h-3 after:w-px after:bg-foreground/40",
      )}
    >
      <span
        className={cn(
          "size-1.5 rounded-full ring-1",
          isNew ? "bg-primary ring-primary" : "bg-popover ring-foreground/40",
        )}
      />
    </span>
  );
}
