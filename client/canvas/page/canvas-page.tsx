import { type ReactNode, useEffect, useState } from "react";
import type { Canvas, Chat } from "@/api/types";
import { focusComposerOf } from "@/client/chat/composer/composer-focus";
import { useInitializeCanvas } from "@/client/chat/route/use-initialize-canvas";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { useSession } from "@/client/core/session/session";
import { isFocusFree } from "@/client/core/ui/focus-after-wait";
import { MarkCanvasViewed } from "@/client/editor/canvas-editor/mark-canvas-viewed";
import { CanvasTranscriptProvider } from "@/client/meetings/transcript/canvas-transcript-provider";
import { useCanvasPage } from "./canvas-page-context";
import { CanvasPageProvider } from "./canvas-page-provider";
import { DeletedCanvasNotice } from "./deleted-canvas-notice";
import { PageChats } from "./page-chats";
import { PagePanel } from "./page-panel";
import { PageTopBar } from "./page-top-bar";
import { PanelItemsProvider } from "./panel-items-provider";

interface CanvasPageProps extends MemoNavigationOptions {
  /** Without its text, which changes with every key. */
  readonly canvas: Canvas;
  readonly chats: readonly Chat[];
  readonly currentChat: Chat | null;
}

/** One canvas: its chats, and beside them the panel with its text and all that belongs to it. */
export function CanvasPage({ canvas, ...props }: CanvasPageProps) {
  return (
    <CanvasPageProvider canvas={canvas} initialLayoutMode={props.initialLayoutMode}>
      <PageTranscript>
        <PanelItemsProvider>
          <PageParts {...props} />
        </PanelItemsProvider>
      </PageTranscript>
    </CanvasPageProvider>
  );
}

/** The meeting's words, which are only followed while somebody reads or says them. */
function PageTranscript({ children }: { readonly children: ReactNode }) {
  const { canvas, hasChats, isPanelVisible, activePanelTab, isRecorded } = useCanvasPage();
  const isShown = isPanelVisible && activePanelTab === "transcript";
  return (
    <CanvasTranscriptProvider canvasId={canvas.id} active={hasChats && (isShown || isRecorded)}>
      {children}
    </CanvasTranscriptProvider>
  );
}

function PageParts({ chats, currentChat, ...navigationData }: Omit<CanvasPageProps, "canvas">) {
  const { user } = useSession();
  const { canvas, isDeleted, hasChats, layout, isTextShown } = useCanvasPage();
  /** Decided once: what was asked of the page is forgotten with the next drawing. */
  const [isTextWanted] = useState(isTextShown && !navigationData.focusChatInput);
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {user && <MarkCanvasViewed canvasId={canvas.id} />}
      {hasChats && <InitializeCanvas {...navigationData} canvas={canvas} chat={currentChat} />}
      {isDeleted && <DeletedCanvasNotice canvasId={canvas.id} />}
      <PageTopBar />
      <div ref={layout.ref} className="flex min-h-0 flex-1 overflow-hidden">
        {hasChats && <PageChats chats={chats} />}
        <PagePanel autoFocus={isTextWanted} />
      </div>
    </div>
  );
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
