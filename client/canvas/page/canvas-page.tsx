import { useSetAtom } from "jotai";
import { useEffect, useRef, useState } from "react";
import type { Canvas, Chat } from "@/api/types";
import { askForOutput } from "@/client/canvas/library/ask-for-output";
import type { CanvasLibraryProps } from "@/client/canvas/library/canvas-library";
import { LibraryDock } from "@/client/canvas/library/library-dock";
import { LibraryDockToggle } from "@/client/canvas/library/library-dock-toggle";
import { useAddLibraryFiles } from "@/client/canvas/library/use-add-library-files";
import { useCanvasLibrary } from "@/client/canvas/library/use-canvas-library";
import { PanelTabStateProvider } from "@/client/canvas/tabs/panel-tab-state";
import type { TerminalAvailability } from "@/client/canvas/terminal/terminal-availability";
import { CanvasTopBar } from "@/client/canvas/top-bar/canvas-top-bar";
import { PanelNavigationBar } from "@/client/canvas/top-bar/panel-navigation-bar";
import { SidePanelToggle } from "@/client/canvas/top-bar/side-panel-toggle";
import { focusComposerOf } from "@/client/chat/composer/composer-focus";
import { chatWithWantedUsage } from "@/client/chat/panel/usage/wanted-usage";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { useInitializeCanvas } from "@/client/chat/route/use-initialize-canvas";
import { useChatState } from "@/client/chat/store/canvas-states";
import { useAppEvent } from "@/client/core/api/app-events";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { useSession } from "@/client/core/session/session";
import { isFocusFree } from "@/client/core/ui/focus-after-wait";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { MarkCanvasViewed } from "@/client/editor/canvas-editor/mark-canvas-viewed";
import { useLiveCanvasProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { useCollaborationReady } from "@/client/editor/collaboration/provider/use-collaboration-ready";
import { PageSideSwitch } from "@/client/kit/chrome/page-side-switch";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { CanvasTranscriptProvider } from "@/client/meetings/transcript/canvas-transcript-provider";
import { CanvasChatSide } from "./canvas-chat-side";
import { CanvasPanelContent } from "./canvas-panel-content";
import { CanvasPanelStrip } from "./canvas-panel-strip";
import { CanvasSidePanel } from "./canvas-side-panel";
import { CanvasVersionHistory } from "./canvas-version-history";
import { DeletedCanvasNotice, useIsCanvasDeleted } from "./deleted-canvas-notice";
import { useCanvasView } from "./use-canvas-view";
import { useIsRecorded } from "./use-is-recorded";
import { usePageLayout } from "./use-page-layout";
import { usePanelTabs } from "./use-panel-tabs";
import { useTextFirst } from "./use-text-first";
import { useTranscriptFromAddress } from "./use-transcript-from-address";
import { useUnviewedChanges } from "./use-unviewed-changes";
import { WatchTranscript } from "./watch-transcript";

/** What a narrow window shows one of. */
const SIDES = { document: "Document", chat: "Chat" };
const DOCK_ID = "canvas-library-dock";
/** The dock with its margins, and 400 px of text with theirs. */
const ROOM_FOR_DOCK_PX = 772;

interface CanvasPageProps extends MemoNavigationOptions {
  /** Without its text, which changes with every key. */
  readonly canvas: Canvas;
  readonly chats: readonly Chat[];
  readonly currentChat: Chat | null;
}

/** One canvas: its chats, and beside them the panel with its text and all that belongs to it. */
export function CanvasPage({ canvas: record, chats, currentChat, ...navigationData }: CanvasPageProps) {
  const { user } = useSession();
  const isDeleted = useIsCanvasDeleted(record.id);
  const canvas = isDeleted ? toRead(record) : record;
  // Who came by the link alone has a text to read, but no chats. Of a deleted canvas the text is left.
  const hasChats = canvas.type !== "shared" && !isDeleted;
  const canEdit = canEditCanvas(canvas);
  const { chatId } = useCurrentCanvas();
  const isChatLoading = useChatState(canvas.id, chatId ?? "", ({ isLoading }) => isLoading) ?? false;

  const view = useCanvasView(canvas, navigationData.initialLayoutMode);
  const layout = usePageLayout(view, hasChats);
  const { mode, isNarrow, layoutWidth, panelWidth } = layout;
  const isPanelVisible = mode !== "chat-only";
  const showChats = isNarrow ? view.closePanel : () => view.setLayoutMode("split");
  useAppEvent("chat-with-action-item", () => {
    if (hasChats && mode === "canvas-expanded") showChats();
  });
  const setChatWithWantedUsage = useSetAtom(chatWithWantedUsage);
  const openChatUsage = (ofChat: string) => {
    if (mode === "canvas-expanded") showChats();
    setChatWithWantedUsage(ofChat);
  };
  const activePanelTab = hasChats ? view.activePanelTab : "canvas";

  const provider = useLiveCanvasProvider(canvas.id, user && canvas.organization_id);
  const { ready: isTextThere } = useCollaborationReady({ collabProvider: provider });
  const isTextShown = isPanelVisible && activePanelTab === "canvas";
  const hasUnviewedText = useUnviewedChanges(canvas.id, isTextShown, isTextThere);
  const mayOthersCome = useTextFirst(isTextThere) || !isTextShown;
  /** What was asked of the page is forgotten with the next drawing. */
  const [isTextWanted] = useState(isTextShown && !navigationData.focusChatInput);
  const isRecorded = useIsRecorded(canvas);
  const isTranscriptShown = isPanelVisible && activePanelTab === "transcript";
  const [hasUnviewedTranscript, setHasUnviewedTranscript] = useState(false);
  useTranscriptFromAddress(() => view.openPanelTab("transcript"));
  const { tabs, sources } = usePanelTabs(canvas, view.openPanelTabs, {
    hasUnviewedCanvasContent: hasUnviewedText,
    isTranscriptRecordingActive: isRecorded,
    hasUnviewedTranscriptContent: hasUnviewedTranscript,
  });
  const activeItem = tabs.find(({ id }) => id === activePanelTab);

  const { addFiles, isAddingFiles } = useAddLibraryFiles(canvas.id);
  const libraryItems = useCanvasLibrary(canvas, {
    isWanted: mayOthersCome && hasChats,
    isCurrentChatLoading: isChatLoading,
    hasUnviewedCanvasContent: hasUnviewedText,
    isTranscriptRecordingActive: isRecorded,
    spaceNames: sources.spaceNames,
  });
  const library: CanvasLibraryProps = {
    items: libraryItems,
    onSelect: view.openLibraryItem,
    onAddFiles: canEdit
      ? (files) => addFiles(files).catch((error) => showErrorToast(error, "Could not add files to Library"))
      : undefined,
    onGenerateOutput: canEdit && chatId ? (kind) => askForOutput(canvas.id, chatId, kind) : undefined,
    isAddingFiles,
    activeItemId: isPanelVisible ? activePanelTab : undefined,
    menu: { canvas, onClosePanelTab: view.closePanelTab, onReplacePanelTab: view.replacePanelTab },
  };
  const [isDocked, setIsDocked] = useStorageState({ key: "canvas-library-docked", defaultValue: false });
  const isDockable = hasChats && isTextShown && panelWidth >= ROOM_FOR_DOCK_PX;
  const isDockOpen = isDockable && isDocked;
  const dockTrigger = useRef<HTMLElement>(null);
  const [isHistoryOpen, setIsHistoryOpen] = useState(false);
  const [firstVersionId, setFirstVersionId] = useState<string>();
  const openHistoryAt = (historyId: string | undefined) => {
    setFirstVersionId(historyId);
    setIsHistoryOpen(true);
  };
  const openHistory = () => openHistoryAt(undefined);

  return (
    <CanvasTranscriptProvider canvasId={canvas.id} active={hasChats && (isTranscriptShown || isRecorded)}>
      <div className="flex min-h-0 flex-1 flex-col">
        <WatchTranscript isShown={isTranscriptShown} onUnviewedChange={setHasUnviewedTranscript} />
        {user && <MarkCanvasViewed canvasId={canvas.id} />}
        {hasChats && <InitializeCanvas {...navigationData} canvas={canvas} chat={currentChat} />}
        {isDeleted && <DeletedCanvasNotice canvasId={canvas.id} />}
        <CanvasTopBar
          canvas={canvas}
          isDeleted={isDeleted}
          layoutMode={mode}
          isNarrow={isNarrow}
          onRestoreChat={hasChats ? showChats : undefined}
          onToggleVersionHistory={hasChats && !isTextShown ? openHistory : undefined}
          onOpenTranscript={() => view.openPanelTab("transcript")}
          onOpenChatUsage={hasChats && chatId ? () => openChatUsage(chatId) : undefined}
          actions={
            hasChats && (
              <LibraryDockToggle
                {...library}
                dockId={DOCK_ID}
                dockable={isDockable}
                docked={isDocked}
                onDockedChange={setIsDocked}
                triggerRef={dockTrigger}
              />
            )
          }
        >
          {hasChats && isNarrow && (
            <PageSideSwitch
              aria-label="Part of the canvas"
              sides={SIDES}
              side={isPanelVisible ? "document" : "chat"}
              onSideChange={(side) => (side === "chat" ? view.closePanel() : view.openPanel())}
              analyticsCategory="canvas"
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
        <div ref={layout.ref} className="flex min-h-0 flex-1 overflow-hidden">
          {hasChats && (
            <CanvasChatSide
              canvas={canvas}
              chats={chats}
              chatId={chatId}
              isWanted={mayOthersCome}
              onOpenPanelTab={view.openPanelTab}
              onClosePanelTab={view.closePanelTab}
              visibleCanvasPanelTab={isPanelVisible ? activePanelTab : undefined}
              textActions={{
                canvasNotVisible: !isTextShown,
                onToggleCanvas: () => view.openPanelTab("canvas"),
                onOpenVersionHistory: openHistoryAt,
              }}
              collapsed={mode === "canvas-expanded"}
              width={layoutWidth === null ? undefined : layoutWidth - (isPanelVisible ? panelWidth : 0)}
            />
          )}
          <CanvasSidePanel
            activePanelTab={activePanelTab}
            mode={mode}
            layoutWidth={layoutWidth}
            widthPreference={layout.widthPreference}
            onClose={view.closePanel}
            onWidthPreferenceChange={layout.setWidthPreference}
          >
            <PanelTabStateProvider activePanelTab={activePanelTab} onClosePanelTab={view.closePanelTab}>
              {hasChats && !isNarrow && (
                <CanvasPanelStrip
                  canvas={canvas}
                  tabs={tabs}
                  view={view}
                  mode={mode}
                  onOpenVersionHistory={openHistory}
                />
              )}
              {hasChats && isNarrow && activeItem && activePanelTab !== "library" && (
                <PanelNavigationBar
                  canvas={canvas}
                  activePanelTab={activePanelTab}
                  activeLibraryItem={activeItem}
                  onActivePanelTabChange={view.openPanelTab}
                  onBackToLibrary={() => view.openPanelTab("library")}
                  onReplacePanelTab={view.replacePanelTab}
                  onOpenVersionHistory={openHistory}
                />
              )}
              <div className="relative isolate min-h-0 flex-1 overflow-hidden">
                <CanvasPanelContent
                  autoFocus={isTextWanted}
                  showTableOfContents={!isNarrow}
                  isPanelVisible={isPanelVisible}
                  canvas={canvas}
                  canEdit={canEdit}
                  isCurrentChatLoading={isChatLoading}
                  terminal={terminalAvailability({ canEdit, isNarrow, chatId })}
                  library={library}
                  onAddLibraryFiles={addFiles}
                  isDocumentCovered={isDockOpen}
                  activePanelTab={activePanelTab}
                  openPanelTabs={view.openPanelTabs}
                  panelTabSources={sources}
                  panelTabsShown={hasChats && !isNarrow}
                  onOpenPanelTab={view.openPanelTab}
                  onClosePanelTab={view.closePanelTab}
                  onReplacePanelTab={view.replacePanelTab}
                />
                {isDockable && (
                  <LibraryDock
                    {...library}
                    id={DOCK_ID}
                    open={isDocked}
                    onClose={() => setIsDocked(false)}
                    triggerRef={dockTrigger}
                  />
                )}
              </div>
            </PanelTabStateProvider>
          </CanvasSidePanel>
        </div>
        {hasChats && (
          <CanvasVersionHistory
            canvas={canvas}
            open={isHistoryOpen}
            onOpenChange={setIsHistoryOpen}
            initialHistoryId={firstVersionId}
          />
        )}
      </div>
    </CanvasTranscriptProvider>
  );
}

interface TerminalConditions {
  readonly canEdit: boolean;
  readonly isNarrow: boolean;
  readonly chatId: string | undefined;
}

function terminalAvailability({ canEdit, isNarrow, chatId }: TerminalConditions): TerminalAvailability {
  if (!canEdit) return { unavailableReason: "view-only" };
  if (isNarrow) return { unavailableReason: "mobile" };
  return chatId ? { chatId } : { unavailableReason: "no-chat" };
}

/** Does what the view that opened the canvas asked for, also before the chats are drawn. */
function InitializeCanvas(options: Parameters<typeof useInitializeCanvas>[0]): null {
  useInitializeCanvas(options);
  const awaitedId = options.focusChatInput ? options.chat?.id : undefined;
  const [focusedBefore] = useState(() => document.activeElement);
  useEffect(() => {
    // Somebody may write in the text before the chat is there.
    if (awaitedId && isFocusFree(focusedBefore)) focusComposerOf(awaitedId);
  }, [awaitedId, focusedBefore]);
  return null;
}

/** What is written in a canvas that is gone is lost. */
function toRead(canvas: Canvas): Canvas {
  return { ...canvas, current_permission_level: "viewer" };
}
