import type { ActionItem } from "@/api/types";

/** Keeps a card's place until its document is there. */
export function CardOnItsWay({ actionItem }: { readonly actionItem: ActionItem }) {
  const { display_title, title, action } = actionItem;
  const name = display_title ?? title ?? action.title;
  return (
    <div
      aria-busy
      className="flex h-40 flex-col gap-2 rounded-lg border border-border p-3 text-muted-foreground text-sm"
    >
      {typeof name === "string" && name}
    </div>
  );
}
