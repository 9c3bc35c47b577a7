/*
 * Draws an item as a row of two lines: the name, then its kind and size, with the time of its last
 * update at the end. The time, the menu and the measuring of the name wait until the row is near
 * the viewport. Height and menu column are fixed, so their arrival doesn't shift other rows.
 */
import type { PanelItem } from "@/client/canvas/tabs/panel-item";
import { formatBytes } from "@/client/core/format/format-bytes";
import { formatDateParts } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { LibraryItemControl } from "./library-item-control";
import { itemKindText } from "./library-item-detail";
import { LibraryItemActions, type LibraryItemProps } from "./library-item-menu";
import { LibraryItemName } from "./library-item-name";
import { OutsideMark } from "./outside-mark";

/** An item of the library with its kind, size and day. */
export function LibraryItemRow({ item, menu, onSelect }: LibraryItemProps) {
  const { label, subtitle, icon, library, externalUrl } = item;
  const { containerRef, isNearViewport } = useNearViewport<HTMLLIElement>();
  // The subtitle goes to assistive technology as a description, since the visible second line is
  // given to kind and size. The menu stands beside the control rather than in it, because a button
  // may not be nested in a button or link.
  return (
    <li
      ref={containerRef}
      data-library-item
      className="group relative flex h-14 items-center gap-1 rounded-md pr-1 [content-visibility:auto] hover:bg-accent has-data-popup-open:bg-accent"
    >
      <LibraryItemControl
        item={item}
        onSelect={onSelect}
        aria-description={subtitle}
        className="flex h-full min-w-0 flex-1 items-center gap-1 rounded-md pr-2 pl-1 text-sm focus-visible:-outline-offset-2"
      >
        <span className="flex w-8 shrink-0 justify-center text-icon-stroke">{icon}</span>
        <span className="flex min-w-0 flex-1 flex-col">
          <span className="flex min-w-0 items-center gap-1">
            <LibraryItemName isNear={isNearViewport}>{label}</LibraryItemName>
            {externalUrl && <OutsideMark />}
          </span>
          <span className="truncate font-normal text-muted-foreground text-xs">{detailLine(item)}</span>
        </span>
        {isNearViewport && library?.updatedAt && <UpdatedAt time={library.updatedAt} />}
      </LibraryItemControl>
      <span className="flex w-6 shrink-0 justify-center">
        {isNearViewport && <LibraryItemActions item={item} menu={menu} onSelect={onSelect} />}
      </span>
    </li>
  );
}

function detailLine(item: PanelItem): string {
  const content = item.library?.content;
  // Only content of type "file" has a size to show. Other content, or none, yields an empty text
  // that is dropped below.
  const size = content?.type === "file" ? formatBytes(content.file.size) : "";
  // Filtering before joining avoids a stray separator. "PDF" and "2 MB" give "PDF · 2 MB", while
  // an empty kind leaves just "2 MB".
  return [itemKindText(item), size].filter(Boolean).join(" · ");
}

/**
 * A component of its own so that the clock hook and the date formatting run only for rows that
 * show a time. The short relative text is visible, and the title holds the fuller one.
 */
function UpdatedAt({ time }: { readonly time: string }) {
  const { relativeText, timeText, isoTimeText } = formatDateParts(time, useUses24HourClock());
  return (
    <time
      dateTime={isoTimeText}
      title={timeText}
      className="shrink-0 font-normal text-muted-foreground text-xs tabular-nums"
    >
      {relativeText}
    </time>
  );
}
