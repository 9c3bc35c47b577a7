/*
 * Draws a centred label in a dashed box, with less height and padding when compact is set, so that
 * an empty section takes little room.
 */
import { cn } from "@/client/kit/cn";

interface WikiEmptyLabelProps {
  readonly label: string;
  readonly compact?: boolean;
}

/** Keeps the place of pages that aren't there yet. */
export function WikiEmptyLabel({ label, compact = false }: WikiEmptyLabelProps) {
  return (
    <p
      className={cn(
        "flex items-center justify-center rounded-lg border border-border border-dashed px-3 text-center text-muted-foreground text-sm",
        compact ? "min-h-14 py-3" : "min-h-28 py-6",
      )}
    >
      {label}
    </p>
  );
}
