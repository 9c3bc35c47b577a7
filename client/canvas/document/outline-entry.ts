import type { KeyboardEvent } from "react";

/** One line of the outline, whatever it leads to. */
export const OUTLINE_ENTRY_CLASSES =
  "shrink-0 truncate rounded-sm px-2 py-1 text-secondary-foreground text-xs hover:bg-accent hover:text-foreground focus-visible:bg-accent focus-visible:text-foreground focus-visible:outline-none";

/** The arrow keys lead through the lines, and Escape out of them. */
export function moveInOutline(event: KeyboardEvent<HTMLAnchorElement>): void {
  const entry = event.currentTarget;
  if (event.key === "Escape") entry.blur();
  const entries = [...(entry.parentElement?.querySelectorAll("a") ?? [])];
  const place = entries.indexOf(entry);
  const targets: Partial<Record<string, number>> = {
    ArrowDown: place + 1,
    ArrowUp: place - 1,
    Home: 0,
    End: entries.length - 1,
  };
  const target = targets[event.key];
  if (target === undefined) return;
  event.preventDefault();
  entries[target]?.focus();
}
