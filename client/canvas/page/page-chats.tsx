/*
 * Feeds the chats' side from the page's context and keeps no state of its own. Opening and closing
 * tabs goes back through the shared view, which the panel reads too.
 */
import type { Chat } from "@/api/types";
import { CanvasChatSide } from "./canvas-chat-side";
import { useCanvasPage } from "./canvas-page-context";

/** The side of the page with the chats, which can show the panel's tabs beside them. */
export function PageChats({ chats }: { readonly chats: readonly Chat[] }) {
  const { canvas, chatId, view, layout, isPanelVisible, isTextShown, ...page } = useCanvasPage();
  // The chats get what the panel leaves: of a layout of 1200 with a panel of 500 that is 700, and
  // with the panel hidden all 1200. Before measuring, the width is left undefined.
  const { mode, layoutWidth, panelWidth } = layout;
  return (
    <CanvasChatSide
      canvas={canvas}
      chats={chats}
      chatId={chatId}
      isWanted={page.mayOthersCome}
      onOpenPanelTab={view.openPanelTab}
      onClosePanelTab={view.closePanelTab}
      visibleCanvasPanelTab={isPanelVisible ? page.activePanelTab : undefined}
      textActions={{
        canvasNotVisible: !isTextShown,
        onToggleCanvas: () => view.openPanelTab("canvas"),
        onOpenVersionHistory: page.openHistoryAt,
      }}
      collapsed={mode === "canvas-expanded"}
      width={layoutWidth === null ? undefined : layoutWidth - (isPanelVisible ? panelWidth : 0)}
    />
  );
}
