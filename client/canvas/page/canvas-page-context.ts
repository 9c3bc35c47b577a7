import { createContext, use } from "react";
import type { Canvas } from "@/api/types";
import type { PanelTabId } from "@/client/canvas/tabs/panel-item";
import { useChatState } from "@/client/chat/store/canvas-states";
import type { CanvasView } from "./use-canvas-view";
import type { PageLayout } from "./use-page-layout";

/** The canvas that a page shows, how the page is divided, and what changes that. No key changes any of it. */
export interface CanvasPageState {
  /** Only to be read, once somebody has deleted it. */
  readonly canvas: Canvas;
  readonly isDeleted: boolean;
  readonly canEdit: boolean;
  /** Who came by the link alone has a text to read, but no chats. Of a deleted canvas the text is left. */
  readonly hasChats: boolean;
  readonly chatId: string | undefined;
  readonly view: CanvasView;
  readonly layout: PageLayout;
  readonly activePanelTab: PanelTabId;
  readonly isPanelVisible: boolean;
  readonly isTextShown: boolean;
  /** Whether others have written in the text since this person last saw it. */
  readonly hasUnviewedText: boolean;
  /** Whether the rest of the page may be drawn: its text comes first. */
  readonly mayOthersCome: boolean;
  readonly isRecorded: boolean;
  readonly showChats: () => void;
  readonly openHistory: () => void;
  readonly openHistoryAt: (versionId: string | undefined) => void;
}

export const CanvasPageContext = createContext<CanvasPageState | null>(null);

export function useCanvasPage(): CanvasPageState {
  const page = use(CanvasPageContext);
  if (!page) throw new Error("Parts of a canvas's page must be used within CanvasPageProvider");
  return page;
}

/** Whether the assistant works on the chat in view. */
export function useIsCurrentChatLoading(): boolean {
  const { canvas, chatId } = useCanvasPage();
  return useChatState(canvas.id, chatId ?? "", ({ isLoading }) => isLoading) ?? false;
}
