import type { Canvas } from "@/api/types";
import type { PanelItem, PanelTabId } from "@/client/canvas/tabs/panel-item";
import { PanelTabActions } from "@/client/canvas/tabs/panel-tab-actions";

/** The canvas and the panel's tabs, on which the menus of the library's items act. */
export interface LibraryItemMenu {
  readonly canvas: Canvas;
  readonly onClosePanelTab: (tab: PanelTabId) => void;
  readonly onReplacePanelTab: (oldId: PanelTabId, newId: PanelTabId) => void;
}

/** The properties of a library item in each of its forms. */
export interface LibraryItemProps {
  readonly item: PanelItem;
  readonly menu?: LibraryItemMenu | undefined;
  readonly onSelect: (id: PanelTabId) => void;
}

interface LibraryItemActionsProps extends LibraryItemProps {
  readonly className?: string;
}

/** The menu of a file or another thing beside the text. It comes under the pointer of its `group`. */
export function LibraryItemActions({ item, menu, onSelect, className }: LibraryItemActionsProps) {
  if (!menu || item.kind !== "attachment") return null;
  return (
    <PanelTabActions
      {...menu}
      tab={item}
      onActivatePanelTab={onSelect}
      showOnHover
      showVersionHistory={false}
      triggerClassName={className}
    />
  );
}
