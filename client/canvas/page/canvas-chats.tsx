/*
 * Puts a canvas's chats together: the composer's state outside, the pane with the conversation
 * inside. Providers hand the conversation the actions for files and for the canvas's text, which
 * come from the page. Whatever has to outlast a closed pane sits outside ChatPane.
 */
import type { Canvas, Chat } from "@/api/types";
import type { PanelTabId } from "@/client/canvas/tabs/panel-item";
import { attachmentTabId } from "@/client/canvas/tabs/panel-tab-ids";
import { ChatComposerProvider } from "@/client/chat/composer/chat-composer-provider";
import { type CanvasTextActions, CanvasTextContext } from "@/client/chat/panel/cards/canvas-text-context";
import { type CanvasFileActions, CanvasFileContext } from "@/client/chat/panel/files/canvas-file-context";
import { CanvasChat } from "@/client/chat/panel/frame/canvas-chat";
import { OpenChatUsage } from "@/client/chat/panel/usage/open-chat-usage";
import { RelayedComposerAttachments } from "@/client/core/chat/composer-attachments-relay";
import { ChatPane, type ChatPaneProps } from "./chat-pane";
import { TalkAboutActionItems } from "./talk-about-action-items";

/**
 * The pane's children are left out because they are made here. The other pane props, such as
 * collapsed and width, are passed through.
 */
export interface CanvasChatsProps extends Omit<ChatPaneProps, "children"> {
  readonly canvas: Canvas;
  readonly chats: readonly Chat[];
  /**
   * Undefined while no chat is chosen. The provider and the conversation are still drawn then, but
   * TalkAboutActionItems isn't.
   */
  readonly chatId: string | undefined;
  readonly onOpenPanelTab: (tab: PanelTabId) => void;
  readonly onClosePanelTab: (tab: PanelTabId) => void;
  readonly visibleCanvasPanelTab: PanelTabId | undefined;
  readonly textActions: CanvasTextActions;
}

/** A canvas's chats. What somebody writes and uploads there stays when their pane is closed. */
export function CanvasChats({
  canvas,
  chats,
  chatId,
  onOpenPanelTab,
  onClosePanelTab,
  visibleCanvasPanelTab,
  textActions,
  ...pane
}: CanvasChatsProps) {
  // The chat's files know attachment ids, the panel knows tab ids, so opening and closing
  // translate from one to the other.
  const fileActions: CanvasFileActions = {
    onOpenCanvasPanelFile: (attachmentId) => onOpenPanelTab(attachmentTabId(attachmentId)),
    onCloseCanvasPanelFile: (attachmentId) => onClosePanelTab(attachmentTabId(attachmentId)),
    visibleCanvasPanelTab,
  };
  // The composer provider has to stay around ChatPane: moved inside, drafts and uploads would go
  // when the pane drops its content. For the same reason the attachments relay and the usage
  // opener are siblings of the pane.
  return (
    <ChatComposerProvider canvasId={canvas.id} chatId={chatId}>
      <RelayedComposerAttachments />
      <OpenChatUsage />
      {chatId && <TalkAboutActionItems isComposerShown={!pane.collapsed} />}
      <CanvasFileContext value={fileActions}>
        <CanvasTextContext value={textActions}>
          <ChatPane {...pane}>
            <CanvasChat canvas={canvas} chats={chats} chatId={chatId} className="flex-1" constrainHeight />
          </ChatPane>
        </CanvasTextContext>
      </CanvasFileContext>
    </ChatComposerProvider>
  );
}
