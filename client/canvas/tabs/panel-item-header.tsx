/*
 * Draws the row above an item in the panel: for an attachment, its place in the library and a way
 * back there, and beside it the preview's slots and the item's own actions. The props go on whole
 * to the accessory, which chooses by the item's kind. A canvas gets its document menu and, if
 * there is a history to open, a button for it; everything else goes to the tab menu, which draws
 * nothing unless the item is an attachment.
 */
import type { Canvas } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { PreviewHeaderSlots } from "@/client/previews/header/preview-header";
import { CanvasDocumentActionsMenu } from "./canvas-document-actions-menu";
import type { PanelItem, PanelTabId } from "./panel-item";
import { PanelTabActions } from "./panel-tab-actions";

interface PanelItemAccessoryProps {
  readonly canvas: Canvas;
  readonly item: PanelItem;
  readonly onActivatePanelTab: (tab: PanelTabId) => void;
  readonly onClosePanelTab: (tab: PanelTabId) => void;
  /**
   * Called once a chat's file has become an attachment of the canvas, for example with "file:f1"
   * and "attachment:a1".
   */
  readonly onReplacePanelTab: (oldId: PanelTabId, newId: PanelTabId) => void;
  /** Opens the canvas's history; nothing for readers who have none. */
  readonly onOpenVersionHistory?: (() => void) | undefined;
}

/** The header of an item beside the text: its place in the library, its menu, and the controls of its preview. */
export function PanelItemHeader(props: PanelItemAccessoryProps) {
  const { item, onActivatePanelTab } = props;
  return (
    <header className="flex min-h-9 shrink-0 items-center justify-between gap-2 border-border border-b px-2.5 py-1">
      {item.kind === "attachment" && (
        <ItemLocation item={item} onOpenLibrary={() => onActivatePanelTab("library")} />
      )}
      <div className="flex shrink-0 items-center gap-1">
        <PreviewHeaderSlots />
        <PanelItemAccessory {...props} />
      </div>
    </header>
  );
}

/** The library's sections by an item's origin. Items that were removed or aren't loaded yet are in neither. */
const SECTIONS = { output: "Artifacts", source: "Sources" } as const;

interface ItemLocationProps {
  readonly item: PanelItem;
  readonly onOpenLibrary: () => void;
}

/**
 * An item with provenance "output" reads "Artifacts" and then its label; one without provenance
 * reads "Library". Whatever section the button names, it activates the one library tab.
 */
function ItemLocation({ item, onOpenLibrary }: ItemLocationProps) {
  return (
    <nav aria-label="Location" className="flex min-w-0 items-center gap-1 text-sm">
      <Button
        variant="ghost"
        size="xs"
        analyticsId="open-library-from-item-location"
        analyticsCategory="canvas-panel"
        className="shrink-0 font-normal text-secondary-foreground"
        onClick={onOpenLibrary}
      >
        {item.provenance ? SECTIONS[item.provenance] : "Library"}
      </Button>
      <Icon name="IconChevronRightSmall" size={14} className="shrink-0 text-icon-stroke" />
      <span className="posthog-sensitive flex min-w-0 items-center gap-1.5 px-1 [&>svg]:shrink-0">
        {item.icon}
        <span className="truncate">{item.label}</span>
      </span>
    </nav>
  );
}

/** The menu and buttons for the item that a tab shows. */
export function PanelItemAccessory({
  canvas,
  item,
  onOpenVersionHistory,
  ...tabActions
}: PanelItemAccessoryProps) {
  // onOpenVersionHistory is taken out of the rest, so the tab menu gets only the three tab
  // callbacks; its own history entry is for the versions of a file. showOnHover isn't passed, so
  // the menu's button stays visible here.
  if (item.kind !== "canvas") return <PanelTabActions canvas={canvas} tab={item} {...tabActions} />;
  return (
    <>
      {onOpenVersionHistory && (
        <IconButton
          label="Version history"
          side="bottom"
          size="iconCompact"
          analyticsId="open-version-history"
          analyticsCategory="canvas-panel"
          className="text-icon-stroke"
          onClick={onOpenVersionHistory}
        >
          <Icon name="IconHistory" />
        </IconButton>
      )}
      <CanvasDocumentActionsMenu canvas={canvas} />
    </>
  );
}
