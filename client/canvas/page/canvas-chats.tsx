import type { Canvas, Chat } from "@/api/types";
import { listedAttachments } from "@/client/canvas/tabs/canvas-attachments";
import type { PanelTabId } from "@/client/canvas/tabs/panel-item";
import { attachmentTabId } from "@/client/canvas/tabs/panel-tab-ids";
import { ChatComposerProvider } from "@/client/chat/composer/chat-composer-provider";
import { type CanvasTextActions, CanvasTextContext } from "@/client/chat/panel/cards/canvas-text-context";
import { CanvasFileContext } from "@/client/chat/panel/files/canvas-file-context";
import { CanvasChat } from "@/client/chat/panel/frame/canvas-chat";
import { ChatPane, type ChatPaneProps } from "./chat-pane";
import { TalkAboutActionItems } from "./talk-about-action-items";

export interface CanvasChatsProps extends Omit<ChatPaneProps, "children"> {
  readonly canvas: Canvas;
  readonly chats: readonly Chat[];
  readonly chatId: string | undefined;
  readonly onOpenPanelTab: (tab: PanelTabId) => void;
  readonly textActions: CanvasTextActions;
}

/** A canvas's chats. What somebody writes and uploads there stays when their pane is closed. */
export function CanvasChats({
  canvas,
  chats,
  chatId,
  onOpenPanelTab,
  textActions,
  ...pane
}: CanvasChatsProps) {
  const findCanvasFile = (fileId: string) => {
    const attachment = listedAttachments(canvas).find(({ data }) => data?.file?.id === fileId);
    return attachment && (() => onOpenPanelTab(attachmentTabId(attachment.id)));
  };
  return (
    <ChatComposerProvider canvasId={canvas.id} chatId={chatId}>
      {chatId && <TalkAboutActionItems isComposerShown={!pane.collapsed} />}
      <CanvasFileContext value={findCanvasFile}>
        <CanvasTextContext value={textActions}>
          <ChatPane {...pane}>
            <CanvasChat canvas={canvas} chats={chats} chatId={chatId} className="flex-1" constrainHeight />
          </ChatPane>
        </CanvasTextContext>
      </CanvasFileContext>
    </ChatComposerProvider>
  );
}
