import type { Canvas, Chat } from "@/api/types";
import { ExpandCanvasToggle } from "@/client/canvas/tabs/full-screen-toggle";
import { PanelTabStateProvider } from "@/client/canvas/tabs/panel-tab-state";
import { PanelTabStrip } from "@/client/canvas/tabs/panel-tab-strip";
import { CanvasTopBar } from "@/client/canvas/top-bar/canvas-top-bar";
import { SidePanelToggle } from "@/client/canvas/top-bar/side-panel-toggle";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { useInitializeCanvas } from "@/client/chat/route/use-initialize-canvas";
import { useChatState } from "@/client/chat/store/canvas-states";
import { useSession } from "@/client/core/session/session";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { MarkCanvasViewed } from "@/client/editor/canvas-editor/mark-canvas-viewed";
import { useLiveCanvasProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { useCollaborationReady } from "@/client/editor/collaboration/provider/use-collaboration-ready";
import type { MemoNavigationOptions } from "@/client/library/creation/canvas-navigation-options";
import { CanvasChatSide } from "./canvas-chat-side";
import { CanvasPanelContent } from "./canvas-panel-content";
import { CanvasSidePanel } from "./canvas-side-panel";
import { CanvasSideSwitch } from "./canvas-side-switch";
import { DeletedCanvasNotice, useIsCanvasDeleted } from "./deleted-canvas-notice";
import type { LayoutMode } from "./layout-mode";
import { panelTargetWidth, ROOM_FOR_BOTH_PX } from "./panel-width";
import { useCanvasView } from "./use-canvas-view";
import { useLayoutWidth } from "./use-layout-width";
import { usePanelTabs } from "./use-panel-tabs";
import { useTextFirst } from "./use-text-first";
import { useUnviewedChanges } from "./use-unviewed-changes";

interface CanvasPageProps extends MemoNavigationOptions {
  /** Without its text, which changes with every key. */
  readonly canvas: Canvas;
  readonly chats: readonly Chat[];
  readonly currentChat: Chat | null;
}

/** One canvas: its chats, and beside them the panel with its text and all that belongs to it. */
export function CanvasPage({ canvas, chats, currentChat, ...navigationData }: CanvasPageProps) {
  const { user } = useSession();
  const isDeleted = useIsCanvasDeleted(canvas.id);
  // Who came by the link alone has a text to read, but no chats. Of a deleted canvas the text is left.
  const hasChats = canvas.type !== "shared" && !isDeleted;
  const view = useCanvasView(canvas, navigationData.initialLayoutMode);
  const { chatId } = useCurrentCanvas();
  const isChatLoading = useChatState(canvas.id, chatId ?? "", ({ isLoading }) => isLoading) ?? false;

  const [layoutWidth, layoutRef] = useLayoutWidth();
  const [widthPreference, setWidthPreference] = useStorageState<number>({ key: "canvas-panel-width" });
  const isNarrow = layoutWidth !== null && layoutWidth < ROOM_FOR_BOTH_PX;
  const mode = shownMode({ ...view, hasChats, isNarrow });
  const isPanelVisible = mode !== "chat-only";
  const panelWidth = panelTargetWidth(mode, layoutWidth, widthPreference);

  const provider = useLiveCanvasProvider(canvas.id, user && canvas.organization_id);
  const { ready: isTextThere } = useCollaborationReady({ collabProvider: provider });
  const isTextShown = isPanelVisible && view.activePanelTab === "canvas";
  const hasUnviewedText = useUnviewedChanges(canvas.id, isTextShown, isTextThere);
  const mayChatsCome = useTextFirst(isTextThere) || !isTextShown;
  const { tabs, sources } = usePanelTabs(canvas, view.openPanelTabs, hasUnviewedText);

  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {user && <MarkCanvasViewed canvasId={canvas.id} />}
      {hasChats && <InitializeCanvas {...navigationData} canvas={canvas} chat={currentChat} />}
      {isDeleted && <DeletedCanvasNotice canvasId={canvas.id} />}
      <CanvasTopBar
        canvas={canvas}
        isDeleted={isDeleted}
        layoutMode={mode}
        onRestoreChat={
          hasChats ? (isNarrow ? view.closePanel : () => view.setLayoutMode("split")) : undefined
        }
      >
        {hasChats && isNarrow && (
          <CanvasSideSwitch
            side={isPanelVisible ? "document" : "chat"}
            onSideChange={(side) => (side === "chat" ? view.closePanel() : view.openPanel())}
          />
        )}
        {hasChats && !isNarrow && (
          <SidePanelToggle
            hasUnviewedContent={hasUnviewedText}
            layoutMode={mode}
            onClosePanel={view.closePanel}
            onOpenPanel={view.openPanel}
          />
        )}
      </CanvasTopBar>
      <div ref={layoutRef} className="flex min-h-0 flex-1 overflow-hidden">
        {hasChats && (
          <CanvasChatSide
            canvas={canvas}
            chats={chats}
            chatId={chatId}
            isWanted={mayChatsCome}
            collapsed={mode === "canvas-expanded"}
            width={layoutWidth === null ? undefined : layoutWidth - (isPanelVisible ? panelWidth : 0)}
          />
        )}
        <CanvasSidePanel
          activePanelTab={view.activePanelTab}
          mode={mode}
          layoutWidth={layoutWidth}
          widthPreference={widthPreference}
          onClose={view.closePanel}
          onWidthPreferenceChange={setWidthPreference}
        >
          <PanelTabStateProvider activePanelTab={view.activePanelTab} onClosePanelTab={view.closePanelTab}>
            {hasChats && (
              <PanelTabStrip
                tabs={tabs}
                activeTab={view.activePanelTab}
                onSelectTab={view.openPanelTab}
                onCloseTab={view.closePanelTab}
                end={
                  !isNarrow && (
                    <ExpandCanvasToggle layoutMode={mode} onLayoutModeChange={view.setLayoutMode} />
                  )
                }
              />
            )}
            <CanvasPanelContent
              autoFocus={!navigationData.focusChatInput}
              isPanelVisible={isPanelVisible}
              canvas={isDeleted ? toRead(canvas) : canvas}
              isCurrentChatLoading={isChatLoading}
              activePanelTab={hasChats ? view.activePanelTab : "canvas"}
              openPanelTabs={view.openPanelTabs}
              panelTabSources={sources}
              panelTabsShown={hasChats}
              onClosePanelTab={view.closePanelTab}
            />
          </PanelTabStateProvider>
        </CanvasSidePanel>
      </div>
    </div>
  );
}

interface ShownMode {
  readonly layoutMode: LayoutMode;
  readonly mobilePanelOpen: boolean;
  readonly hasChats: boolean;
  readonly isNarrow: boolean;
}

/** Where there is no room for both, one side of the canvas shows at a time. */
function shownMode({ layoutMode, mobilePanelOpen, hasChats, isNarrow }: ShownMode): LayoutMode {
  if (!hasChats) return "canvas-expanded";
  if (!isNarrow) return layoutMode;
  return mobilePanelOpen ? "canvas-expanded" : "chat-only";
}

/** Does what the view that opened the canvas asked for, also before the chats are drawn. */
function InitializeCanvas(options: Parameters<typeof useInitializeCanvas>[0]): null {
  useInitializeCanvas(options);
  return null;
}

/** What is written in a canvas that is gone is lost. */
function toRead(canvas: Canvas): Canvas {
  return { ...canvas, current_permission_level: "viewer" };
}
