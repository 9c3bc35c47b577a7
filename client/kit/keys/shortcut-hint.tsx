import type { ShortcutKeys } from "@/client/core/shortcuts/bindings";
import { cn } from "@/client/kit/cn";
import { formatShortcutHint } from "./key-labels";

/** A shortcut as one quiet line of text at the end of a menu row. */
export function ShortcutHint({ binding, className }: { binding: ShortcutKeys; className?: string }) {
  return (
    <span className={cn("ml-auto pl-4 text-right text-muted-foreground text-xs tabular-nums", className)}>
      {formatShortcutHint(binding)}
    </span>
  );
}
