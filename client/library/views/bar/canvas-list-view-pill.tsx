/*
 * Draws one view of the list as a tab. A built-in view is the bare tab, while a saved one sits in
 * a frame with a context menu and, while open, also shows a pin button and a dropdown with the
 * same items. `CanvasListViewPillMeasure` repeats the parts that decide the width, so changes to
 * label, frame or buttons have to be made in both.
 */
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { FilterTab } from "@/client/kit/table/filter-tabs";
import { SavedViewMenuItems } from "@/client/library/views/saved-view-menu-items";
import type { CanvasListViewItem } from "./canvas-list-view-items";
import { SavedViewPinButton } from "./saved-view-pin-button";

/**
 * Shared with the measured copy: a long label must be cut at the same width in both.
 */
const LABEL_CLASSES = "block max-w-52 truncate";
/** The open view carries its pin and its menu. */
const FRAME_CLASSES = "flex shrink-0 items-center rounded-md";
const ACTIVE_FRAME_CLASSES = "bg-accent-strong pr-0.5";
/**
 * The active frame paints one background behind tab, pin and menu; the tab gives up its own, also
 * under the pointer, so the three look like one piece.
 */
const IN_FRAME_CLASSES = "bg-transparent hover:bg-transparent";

interface CanvasListViewPillProps {
  readonly item: CanvasListViewItem;
  readonly onSelect: (item: CanvasListViewItem) => void;
}

/** A view of the list, pressed while it is open. */
export function CanvasListViewPill({ item, onSelect }: CanvasListViewPillProps) {
  // What both kinds of view have in common; analytics ids, classes and `disabled` are added where
  // the tab is drawn.
  const tab = {
    label: item.label,
    labelClassName: LABEL_CLASSES,
    isActive: item.isActive,
    analyticsCategory: "canvases",
    onClick: () => onSelect(item),
  };
  // Returning here also narrows the type: below, `item` is a saved view and has `savedView` and
  // `changedQuery`.
  if (item.kind === "built_in") {
    return (
      <FilterTab
        {...tab}
        disabled={item.disabled}
        analyticsId="open-built-in-canvas-view"
        className="shrink-0"
      />
    );
  }
  // `changedQuery` is set only for the open view when the list differs from it. Both menus get it,
  // so a right click and the button offer the same.
  const { savedView, changedQuery, isActive } = item;
  return (
    <ContextMenu>
      <ContextMenuTrigger className={cn(FRAME_CLASSES, isActive && ACTIVE_FRAME_CLASSES)}>
        <FilterTab
          {...tab}
          analyticsId="open-saved-canvas-list-view"
          className={cn(isActive && IN_FRAME_CLASSES)}
        />
        {isActive && (
          <>
            <SavedViewPinButton savedViewId={savedView.id} />
            <DropdownMenu>
              <DropdownMenuTrigger
                size="iconXs"
                className="text-icon-stroke"
                aria-label={`${savedView.name} actions`}
                analyticsId="saved-canvas-list-view-pill-actions-button"
                analyticsCategory="canvases"
              >
                <Icon name="IconDotGrid1x3Horizontal" size={14} />
              </DropdownMenuTrigger>
              <DropdownMenuContent align="start">
                <SavedViewMenuItems type="dropdown" savedView={savedView} changedQuery={changedQuery} />
              </DropdownMenuContent>
            </DropdownMenu>
          </>
        )}
      </ContextMenuTrigger>
      <ContextMenuContent>
        <SavedViewMenuItems type="contextMenu" savedView={savedView} changedQuery={changedQuery} />
      </ContextMenuContent>
    </ContextMenu>
  );
}

/** As wide as the pill itself, to be measured out of sight. */
export function CanvasListViewPillMeasure({ item }: { readonly item: CanvasListViewItem }) {
  // The same condition under which the pill shows its pin and menu. An empty span of fixed width
  // holds their place, so the copy needs neither of them; it has to follow if the buttons change
  // in size or number.
  const hasActions = item.kind === "saved" && item.isActive;
  return (
    <div data-view-pill-measure className={cn(FRAME_CLASSES, hasActions && ACTIVE_FRAME_CLASSES)}>
      <FilterTab
        label={item.label}
        labelClassName={LABEL_CLASSES}
        isActive={item.isActive}
        tabIndex={-1}
        analyticsId="measure-canvas-list-view"
        analyticsCategory="canvases"
      />
      {hasActions && <span className="h-6 w-12" />}
    </div>
  );
}
