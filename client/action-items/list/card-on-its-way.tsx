import type { ActionItem } from "@/api/types";

interface CardOnItsWayProps {
  readonly actionItem: ActionItem;
  /** As high as the card was, where that is known. */
  readonly heightPx?: number | undefined;
}

/** Keeps a card's place until its document is there. */
export function CardOnItsWay({ actionItem, heightPx }: CardOnItsWayProps) {
  const { display_title, title, action } = actionItem;
  const name = display_title ?? title ?? action.title;
  return (
    <div
      aria-busy
      style={{ height: heightPx }}
      className="flex h-40 w-full flex-col gap-2 rounded-lg border border-border p-3 text-muted-foreground text-sm"
    >
      {typeof name === "string" && name}
    </div>
  );
}
