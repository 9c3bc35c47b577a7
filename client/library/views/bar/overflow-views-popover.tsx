/*
 * Offers the hidden views behind a trigger that tells their number, and supplies copies of that
 * trigger for measuring. The bar passes in the items that did not fit; each becomes a row, and
 * choosing one closes the panel and reports the item back. Rows of saved views also carry a menu
 * of actions, reachable by a button or as a context menu. Trigger and measuring copy share their
 * content, so that the measured width matches what is drawn.
 */
import { useState } from "react";
import { pluralize } from "@/client/core/format/words";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { SavedViewMenuItems } from "@/client/library/views/saved-view-menu-items";
import type { CanvasListViewItem } from "./canvas-list-view-items";

interface OverflowViewsPopoverProps {
  /** The views that have no room in the bar. */
  readonly items: readonly CanvasListViewItem[];
  readonly onSelect: (item: CanvasListViewItem) => void;
}

/** Lists the views that the bar has no room for. */
export function OverflowViewsPopover({ items, onSelect }: OverflowViewsPopoverProps) {
  // Held here rather than left to the popover, so that choosing a row can close it.
  const [isOpen, setIsOpen] = useState(false);
  // Serves as the panel's heading and as the trigger's label for assistive technology, since the
  // visible text says just "3 more" and not of what.
  const heading = `${items.length} more ${pluralize("view", items.length)}`;
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        variant="ghost"
        size="compact"
        className="shrink-0 gap-1 text-secondary-foreground"
        aria-label={heading}
        analyticsId="open-overflow-canvas-list-views"
        analyticsCategory="canvases"
      >
        <OverflowTriggerContent count={items.length} />
      </PopoverTrigger>
      <PopoverContent align="start" className="flex max-h-80 w-64 flex-col overflow-y-auto p-1">
        <h2 className="px-2 py-1.5 font-medium text-muted-foreground text-xs">{heading}</h2>
        {items.map((item) => (
          <OverflowViewRow
            key={item.key}
            item={item}
            onSelect={() => {
              // Choosing a view changes the search but does not by itself close the panel, so that
              // is done first.
              setIsOpen(false);
              onSelect(item);
            }}
          />
        ))}
      </PopoverContent>
    </Popover>
  );
}

function OverflowTriggerContent({ count }: { readonly count: number }) {
  return (
    <>
      {count} more
      <Icon name="IconChevronDownSmall" size={12} className="text-icon-stroke" />
    </>
  );
}

/** As wide as the trigger for so many views, to be measured out of sight. */
export function OverflowTriggerMeasure({ count }: { readonly count: number }) {
  // The hook finds these copies by data-more-views-measure and files each width under the number
  // in data-hidden-count. The width depends on the number, as "10 more" is wider than "9 more".
  // Size, gap and content have to match the real trigger, or the bar reserves the wrong room.
  return (
    <Button
      variant="ghost"
      size="compact"
      tabIndex={-1}
      className="shrink-0 gap-1"
      data-more-views-measure
      data-hidden-count={count}
      analyticsId="measure-canvas-list-view"
      analyticsCategory="canvases"
    >
      <OverflowTriggerContent count={count} />
    </Button>
  );
}

interface OverflowViewRowProps {
  readonly item: CanvasListViewItem;
  readonly onSelect: () => void;
}

function OverflowViewRow({ item, onSelect }: OverflowViewRowProps) {
  const isSaved = item.kind === "saved";
  // Shared by both kinds of row. When the item is not active, aria-current becomes undefined,
  // which leaves the attribute out instead of writing "false". The disabled flag is read for
  // built-in views alone.
  const row = (
    <Button
      variant="ghost"
      size="compact"
      className="min-w-0 flex-1 justify-start px-2 font-normal"
      aria-current={item.isActive || undefined}
      disabled={!isSaved && item.disabled}
      analyticsId={`open-${isSaved ? "saved-canvas-list-view" : "built-in-canvas-view"}-from-overflow`}
      analyticsCategory="canvases"
      onClick={onSelect}
    >
      <TruncatedText>{item.label}</TruncatedText>
      {item.isActive && <Icon name="IconCheckmark2Small" size={16} className="ml-auto" />}
    </Button>
  );
  // Built-in views end here without a menu. The check also narrows the item's type, which makes
  // savedView and changedQuery available below.
  if (!isSaved) return <div className="flex items-center">{row}</div>;
  const { savedView, changedQuery } = item;
  // The same actions appear in two menus, told apart by their type. The actions button stands
  // beside the row's button and not inside it, so pressing it does not open the view.
  return (
    <ContextMenu>
      <ContextMenuTrigger className="flex items-center gap-0.5">
        {row}
        <DropdownMenu>
          <DropdownMenuTrigger
            size="iconXs"
            className="text-icon-stroke"
            aria-label={`${savedView.name} actions`}
            analyticsId="saved-canvas-list-view-overflow-actions-button"
            analyticsCategory="canvases"
          >
            <Icon name="IconDotGrid1x3Horizontal" size={14} />
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            <SavedViewMenuItems type="dropdown" savedView={savedView} changedQuery={changedQuery} />
          </DropdownMenuContent>
        </DropdownMenu>
      </ContextMenuTrigger>
      <ContextMenuContent>
        <SavedViewMenuItems type="contextMenu" savedView={savedView} changedQuery={changedQuery} />
      </ContextMenuContent>
    </ContextMenu>
  );
}
