/*
 * Joins the page's context and the library's items into the bar over the page. Much of it depends
 * on hasChats: without chats, the library toggle and the controls for the sides are left out.
 * Otherwise a narrow window gets a switch between two sides and a wide one a toggle for the panel,
 * and both act through the same view.
 */
import { useSetAtom } from "jotai";
import { LibraryDockToggle } from "@/client/canvas/library/library-dock-toggle";
import { CanvasTopBar } from "@/client/canvas/top-bar/canvas-top-bar";
import { SidePanelToggle } from "@/client/canvas/top-bar/side-panel-toggle";
import { chatWithWantedUsage } from "@/client/chat/panel/usage/wanted-usage";
import { PageSideSwitch } from "@/client/kit/chrome/page-side-switch";
import { useCanvasPage } from "./canvas-page-context";
import { usePanelItems } from "./panel-items-provider";

/** The sides of which a narrow window shows one. */
const SIDES = { document: "Document", chat: "Chat" };

/** The bar over the whole page, with the library and what shows and hides the page's sides. */
export function PageTopBar() {
  // Some handlers are passed as undefined where their action doesn't apply: version history while
  // the text is shown, for instance, or chat usage without a chat id.
  const { canvas, isDeleted, hasChats, chatId, view, layout, isTextShown, ...page } = useCanvasPage();
  const { library, dock } = usePanelItems();
  // In a narrow window the sides are the panel's state by another name: "chat" closes the panel,
  // "document" opens it, and a visible panel reads as "document".
  const { mode, isNarrow } = layout;
  const setChatWithWantedUsage = useSetAtom(chatWithWantedUsage);
  const openChatUsage = (ofChat: string) => {
    // PageChats collapses the chats in this mode, so they are brought back before their usage is
    // asked for.
    if (mode === "canvas-expanded") page.showChats();
    // The bar doesn't render the chats, so the request reaches them through a shared atom that
    // holds the chat's id.
    setChatWithWantedUsage(ofChat);
  };
  return (
    <CanvasTopBar
      canvas={canvas}
      isDeleted={isDeleted}
      layoutMode={mode}
      isNarrow={isNarrow}
      onRestoreChat={hasChats ? page.showChats : undefined}
      onToggleVersionHistory={hasChats && !isTextShown ? page.openHistory : undefined}
      onOpenTranscript={() => view.openPanelTab("transcript")}
      onOpenChatUsage={hasChats && chatId ? () => openChatUsage(chatId) : undefined}
      actions={
        hasChats && (
          <LibraryDockToggle
            {...library}
            dockId={dock.id}
            dockable={dock.isDockable}
            docked={dock.isDocked}
            onDockedChange={dock.setIsDocked}
            triggerRef={dock.triggerRef}
          />
        )
      }
    >
      {hasChats && isNarrow && (
        <PageSideSwitch
          aria-label="Part of the canvas"
          sides={SIDES}
          side={page.isPanelVisible ? "document" : "chat"}
          onSideChange={(side) => (side === "chat" ? view.closePanel() : view.openPanel())}
          analyticsCategory="canvas"
        />
      )}
      {hasChats && !isNarrow && (
        <SidePanelToggle
          hasUnviewedContent={page.hasUnviewedText}
          layoutMode={mode}
          onClosePanel={view.closePanel}
          onOpenPanel={view.openPanel}
        />
      )}
    </CanvasTopBar>
  );
}
