/*
 * Picks the form of the items by layout and renders them in the order given, without sorting or
 * filtering. Menu and selection callback pass unchanged to each item.
 */
import type { PanelItem, PanelTabId } from "@/client/canvas/tabs/panel-item";
import { LibraryCompactRow } from "./library-compact-row";
import { LibraryItemCard } from "./library-item-card";
import type { LibraryItemMenu } from "./library-item-menu";
import { LibraryItemRow } from "./library-item-row";
import type { LibraryLayout } from "./library-sections";

export interface LibraryItemListProps {
  readonly items: readonly PanelItem[];
  readonly layout: LibraryLayout;
  readonly menu?: LibraryItemMenu | undefined;
  readonly onSelect: (id: PanelTabId) => void;
  /**
   * Used by the compact layout alone. It is taken out of the spread, so cards and rows never
   * receive it.
   */
  readonly activeItemId?: PanelTabId | undefined;
}

/** Items of the library as cards, as rows with two lines, or as single lines. */
export function LibraryItemList({ items, layout, activeItemId, ...props }: LibraryItemListProps) {
  // There is no default case, so a new `LibraryLayout` value needs its own branch to show
  // anything.
  switch (layout) {
    case "grid":
      return (
        <ul className="grid grid-cols-2 gap-3 @xl:grid-cols-3">
          {items.map((item) => (
            <LibraryItemCard key={item.id} item={item} {...props} />
          ))}
        </ul>
      );
    case "list":
      return (
        <ul className="-mx-1 flex flex-col">
          {items.map((item) => (
            <LibraryItemRow key={item.id} item={item} {...props} />
          ))}
        </ul>
      );
    case "compact":
      return (
        <ul className="flex flex-col">
          {items.map((item) => (
            <LibraryCompactRow key={item.id} item={item} isActive={item.id === activeItemId} {...props} />
          ))}
        </ul>
      );
  }
}
