/*
 * Puts a small canvas chat on a notification card once its chat has been found or created. The
 * hosts for alerts and dialogs are mounted here along with the chat, inside the feedback provider.
 * Clicks pass through a capture handler first, which hands links to client routes over to the app
 * bridge.
 */
import type { MouseEvent } from "react";
import type { Canvas } from "@/api/types";
import { ChatComposerProvider } from "@/client/chat/composer/chat-composer-provider";
import { CanvasTextContext } from "@/client/chat/panel/cards/canvas-text-context";
import { CanvasChat } from "@/client/chat/panel/frame/canvas-chat";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { AlertHost } from "@/client/kit/overlays/alert-host";
import { DialogHost } from "@/client/kit/overlays/global-dialog";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { useNotificationChat } from "./use-notification-chat";

interface NotificationChatProps {
  readonly canvas: Canvas;
  readonly onOpenCanvas: () => void;
}

/** Answers questions about a meeting on its card. */
export function NotificationChat({ canvas, onOpenCanvas }: NotificationChatProps) {
  const chat = useNotificationChat(canvas);
  // Covers both the wait for the chat and a failure to get one: the card then simply has no chat.
  if (!chat) return null;
  return (
    <FeedbackDialogProvider>
      <AlertHost />
      <DialogHost />
      <div
        data-no-drag
        className="-mx-3 -mb-3 flex h-75 cursor-auto select-text flex-col border-border border-t"
        onClickCapture={openInMainWindow}
      >
        <CanvasTextContext
          value={{ canvasNotVisible: true, opensElsewhere: true, onToggleCanvas: onOpenCanvas }}
        >
          <ChatComposerProvider canvasId={canvas.id} chatId={chat.id}>
            <CanvasChat canvas={canvas} chatId={chat.id} constrainHeight disableMessageEdits />
          </ChatComposerProvider>
        </CanvasTextContext>
      </div>
    </FeedbackDialogProvider>
  );
}

/** Links of texts know no router: an address of the client would lead nowhere in this window. */
function openInMainWindow(event: MouseEvent): void {
  // A click may land on an element inside the link, so the nearest enclosing anchor is looked up.
  const link = event.target instanceof Element ? event.target.closest("a[href^='#/']") : null;
  const href = link?.getAttribute("href");
  // Other clicks, links to outside addresses among them, go on untouched.
  if (!href) return;
  event.preventDefault();
  // Stopped in the capture phase, the click doesn't reach handlers on the link itself.
  event.stopPropagation();
  // Only the hash sign is cut off: "#/m/c1" is sent as "/m/c1".
  appBridge.send("notification-window:navigate", { href: href.slice(1) });
}
