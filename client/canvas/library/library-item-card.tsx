/*
 * Shows an item as a card: a preview above, the name and a subtitle below, and a menu in the
 * corner. Nearness to the viewport steers the work, since it is passed to the preview hook and
 * decides whether the menu is mounted and the name is measured. One control opens the item, and
 * its click area is stretched over the whole card.
 */
import { useId } from "react";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { LibraryItemControl } from "./library-item-control";
import { itemKindText } from "./library-item-detail";
import { LibraryItemActions, type LibraryItemProps } from "./library-item-menu";
import { LibraryItemName } from "./library-item-name";
import { useLibraryPreview } from "./library-preview";
import { LibraryThumbnail } from "./library-thumbnail";
import { OutsideMark } from "./outside-mark";

/** An item of the library with a small look at it. */
export function LibraryItemCard({ item, menu, onSelect }: LibraryItemProps) {
  const { label, icon, externalUrl, hasUnviewedContent } = item;
  const { containerRef, isNearViewport } = useNearViewport<HTMLLIElement>();
  const preview = useLibraryPreview(item, isNearViewport);
  const subtitleId = useId();
  // Falls back to the kind only when the subtitle is null or undefined. A canvas named "Notes"
  // without subtitle or type label gets "Canvas"; one named "Canvas" gets an empty text, and then
  // neither the line nor `aria-describedby` is rendered.
  const subtitle = item.subtitle ?? itemKindText(item);
  // The control's `after` layer is placed against this `relative` element, so making the control
  // itself positioned would shrink the click area to the text. The menu comes later in the markup
  // and is positioned too, which keeps it above that layer. The preview is inert, so nothing in it
  // takes focus.
  return (
    <li
      ref={containerRef}
      data-library-item
      className="group relative flex min-w-0 flex-col rounded-lg border border-border bg-card transition-colors hover:border-border-strong"
    >
      <div
        aria-hidden
        inert
        className="relative aspect-[16/10] overflow-hidden rounded-t-[inherit] border-border border-b bg-elevation-2"
      >
        <LibraryThumbnail preview={preview} icon={icon} />
      </div>
      <LibraryItemControl
        item={item}
        onSelect={onSelect}
        aria-describedby={subtitle ? subtitleId : undefined}
        // The whole card takes the click.
        className="flex min-w-0 flex-col items-stretch rounded-b-[inherit] px-3 py-2 text-sm outline-none! after:absolute after:inset-0 after:rounded-lg focus-visible:after:outline-2 focus-visible:after:outline-primary focus-visible:after:outline-offset-2"
      >
        <span className="flex min-w-0 items-center gap-1.5">
          <LibraryItemName isNear={isNearViewport}>{label}</LibraryItemName>
          {hasUnviewedContent && <UnviewedMark />}
          {externalUrl && <OutsideMark />}
        </span>
        {subtitle && (
          <span id={subtitleId} className="truncate font-normal text-muted-foreground text-xs">
            {subtitle}
          </span>
        )}
      </LibraryItemControl>
      <span className="absolute top-2 right-2">
        {isNearViewport && (
          <LibraryItemActions
            item={item}
            menu={menu}
            onSelect={onSelect}
            className="bg-popover shadow-raised"
          />
        )}
      </span>
    </li>
  );
}

/**
 * The dot alone says nothing to a screen reader, so hidden text carries the meaning. It stands
 * inside the control and is read with the item's name.
 */
function UnviewedMark() {
  return (
    <span className="size-1.5 shrink-0 rounded-full bg-primary">
      <span className="sr-only">Changed since your last visit</span>
    </span>
  );
}
