/*
 * Reads the canvas's id from the address, gets the canvas and its chats, and draws the page with
 * them. Syncing and the watch over lost access run beside the page, not within it.
 */
import { getRouteApi } from "@tanstack/react-router";
import { useCanvasRouteChat } from "@/client/chat/route/use-canvas-route-chat";
import { ComposerAttachmentsRelay } from "@/client/core/chat/composer-attachments-relay";
import { CanvasCollaborationSync } from "@/client/editor/collaboration/sync/canvas-collaboration-sync";
import { CanvasPage } from "./canvas-page";
import { WatchLostAccess } from "./watch-lost-access";

const route = getRouteApi("/m/$canvasId");

/** The page at a canvas's address. Another canvas gets a page of its own. */
export function CanvasRoute() {
  const { canvasId } = route.useParams();
  const { canvas, chat, chats, navigationData } = useCanvasRouteChat("/m/$canvasId");
  // Without a canvas nothing below is mounted, so neither the sync nor the watch starts too early.
  if (!canvas) return null;
  return (
    <>
      <CanvasCollaborationSync canvasId={canvasId} />
      <WatchLostAccess canvas={canvas} />
      <ComposerAttachmentsRelay>
        <CanvasPage key={canvasId} canvas={canvas} chats={chats} currentChat={chat} {...navigationData} />
      </ComposerAttachmentsRelay>
    </>
  );
}
