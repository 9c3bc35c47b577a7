/*
 * Draws one labelled section of the library: its items, or what stands in for them while there are
 * none. The body is built once and then put into one of three frames: a bare section without a
 * visible header, a section with a fixed heading, or one whose heading opens and closes it.
 * Nothing is remembered here. Whether the section is closed and what happens on "view all" are up
 * to the parent, and props not named in the component go on to the item list.
 */
import type { ReactNode } from "react";
import {
  Collapsible,
  CollapsibleChevron,
  CollapsiblePanel,
  CollapsibleTrigger,
} from "@/client/kit/basics/collapsible";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { LibraryItemList, type LibraryItemListProps } from "./library-item-list";
import type { LibrarySectionLabel } from "./library-sections";
import { type LibraryUpload, LibraryUploadTile } from "./library-upload";

/** The compact form shows so many of a section, unless it is told to show all. */
const COMPACT_ITEMS = 3;

export interface LibrarySectionProps extends LibraryItemListProps {
  /**
   * Serves as heading and accessible name, and in lower case as the end of analytics ids:
   * "Sources" gives "view-all-library-sources".
   */
  readonly label: LibrarySectionLabel;
  /**
   * Has an effect only together with onCollapsedChange; a section without that callback stays
   * open.
   */
  readonly collapsed?: boolean;
  /** Makes the header a switch that closes the section. */
  readonly onCollapsedChange?: (collapsed: boolean) => void;
  readonly hideLabel?: boolean;
  /** Without it an empty section isn't there. */
  readonly emptyText?: string | undefined;
  /**
   * Offers the upload tile in an empty grid or list. The compact form shows emptyText instead.
   */
  readonly upload?: LibraryUpload | undefined;
  readonly headerAction?: ReactNode;
  /**
   * Without it a shortened compact list gets no button that leads to the rest.
   */
  readonly onViewAll?: () => void;
  readonly showAllCompactItems?: boolean;
  readonly className?: string;
}

/** One part of the library with its name. */
export function LibrarySection({
  label,
  items,
  layout,
  collapsed = false,
  onCollapsedChange,
  hideLabel = false,
  emptyText,
  upload,
  headerAction,
  onViewAll,
  showAllCompactItems = false,
  className,
  ...list
}: LibrarySectionProps) {
  const isCompact = layout === "compact";
  // This comes before the upload tile is considered, so an empty section needs emptyText even
  // where the tile would take the text's place.
  if (items.length === 0 && !emptyText) return null;

  // With five items the compact form keeps the first three, and the button below says "View 5
  // items". In a grid or list both arrays are the same, so the button can't appear.
  const shown = isCompact && !showAllCompactItems ? items.slice(0, COMPACT_ITEMS) : items;
  const content = (
    <>
      {items.length > 0 && <LibraryItemList {...list} items={shown} layout={layout} />}
      {items.length === 0 && !isCompact && upload && <LibraryUploadTile {...upload} variant={layout} />}
      {items.length === 0 && (isCompact || !upload) && (
        <p className={cn("text-muted-foreground text-sm", isCompact && "px-2 py-1")}>{emptyText}</p>
      )}
      {shown.length < items.length && onViewAll && (
        <Button
          variant="ghost"
          size="compact"
          analyticsId={`view-all-library-${label.toLowerCase()}`}
          analyticsCategory="canvas-library"
          onClick={onViewAll}
          className="w-full justify-between px-2 text-secondary-foreground"
        >
          View {items.length} items
          <Icon name="IconArrowRight" size={14} />
        </Button>
      )}
    </>
  );
  // The label remains as the accessible name. Header action, switch and className belong to the
  // other two frames and aren't used here.
  if (hideLabel) return <section aria-label={label}>{content}</section>;

  const Heading = isCompact ? "h2" : "h3";
  if (!onCollapsedChange) {
    return (
      <section aria-label={label} className={cn("flex flex-col gap-2", className)}>
        <div className="flex h-7 items-center gap-1.5">
          <Heading className="font-medium text-sm">{label}</Heading>
          {!isCompact && items.length > 0 && (
            <span className="text-muted-foreground text-sm tabular-nums">{items.length}</span>
          )}
          <span className="ml-auto">{headerAction}</span>
        </div>
        {content}
      </section>
    );
  }
  // The panel speaks of open and the parent of collapsed, so the value is turned round in both
  // directions. The parent has to pass the new value back for the section to move. The count
  // stands in the header only while the items are hidden.
  return (
    <Collapsible
      open={!collapsed}
      onOpenChange={(isOpen) => onCollapsedChange(!isOpen)}
      render={<section aria-label={label} />}
      className={className}
    >
      <div className="flex h-7 items-center pr-0.5">
        <Heading className="min-w-0 flex-1">
          <CollapsibleTrigger
            render={<button type="button" />}
            analyticsId={`toggle-library-${label.toLowerCase()}`}
            analyticsCategory="canvas-library"
            className="flex h-7 w-full cursor-pointer items-center gap-1 rounded-md px-2 font-medium text-secondary-foreground text-sm hover:text-foreground focus-visible:outline-2 focus-visible:outline-primary"
          >
            {label}
            {collapsed && items.length > 0 && (
              <span className="font-normal text-muted-foreground tabular-nums">· {items.length}</span>
            )}
            <CollapsibleChevron className="group-data-panel-open/trigger:opacity-0 group-hover/trigger:opacity-100 group-focus-visible/trigger:opacity-100" />
          </CollapsibleTrigger>
        </Heading>
        {headerAction}
      </div>
      <CollapsiblePanel>{content}</CollapsiblePanel>
    </Collapsible>
  );
}
