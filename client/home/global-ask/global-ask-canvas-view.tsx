/*
 * Leads from a canvas id to a chat that can be used. Two queries load the canvas and its default
 * chat; once both are there and belong together, an effect puts them into the stores and tells the
 * provider the chat's id. That id comes back through `useGlobalAsk` and switches the view from its
 * loading line to the chat itself. A canvas that was just made arrives with its chat id already
 * known, so it needs only the canvas query.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import type { Canvas } from "@/api/types";
import { ChatComposerProvider } from "@/client/chat/composer/chat-composer-provider";
import { focusComposerOf } from "@/client/chat/composer/composer-focus";
import { CanvasTextContext } from "@/client/chat/panel/cards/canvas-text-context";
import { CanvasFileContext } from "@/client/chat/panel/files/canvas-file-context";
import { CanvasChat } from "@/client/chat/panel/frame/canvas-chat";
import { withMemoPrefix } from "@/client/core/links/type-ids";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { defaultChatQueryOptions } from "@/client/core/queries/chats";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { syncCanvasCaches } from "@/client/library/cache/sync-canvas-caches";
import { useGlobalAsk } from "./global-ask-provider";
import { takeIn } from "./take-in-chat";

/** The chat of an earlier canvas, or of the one that a question just made. */
export function GlobalAskCanvasView({ canvasId }: { readonly canvasId: string }) {
  const { chatId, rememberChat, openCanvas } = useGlobalAsk();
  const queryClient = useQueryClient();
  // Queries use the prefixed id, or the given one when no prefixed form comes back. `rememberChat`
  // still gets `canvasId` as it was given, since the provider looks chats up by the selection's
  // own id.
  const id = withMemoPrefix(canvasId) ?? canvasId;
  const canvasQuery = useQuery(canvasQueryOptions(id));
  // With a known chat there is nothing to look up, so the query stays off.
  const chatQuery = useQuery({ ...defaultChatQueryOptions(id), enabled: !chatId });
  const canvas = canvasQuery.data?.data;
  const chat = chatQuery.data?.data;
  // A chat counts as foreign only when both answers are there: canvas `memo_2` with a chat of
  // `memo_3` is refused, while a missing chat is not yet an error.
  const isForeign = canvas !== undefined && chat != null && chat.canvas_id !== canvas.id;

  useEffect(() => {
    if (chatId || !canvas || !chat || isForeign) return;
    // The stores are filled before `rememberChat`, because that call makes the chat render, and it
    // should find its state there. Afterwards `chatId` is set, so the first check ends any further
    // run.
    takeIn(canvas, chat);
    syncCanvasCaches(queryClient, undefined, canvas);
    rememberChat(canvasId, chat.id);
  }, [chatId, canvas, chat, isForeign, canvasId, rememberChat, queryClient]);

  if (chatId && canvas && openCanvas) {
    return <GlobalAskCanvasChat canvas={canvas} chatId={chatId} onOpenCanvas={openCanvas} />;
  }
  // A failed chat lookup no longer matters once the chat is known by other means; a failed canvas
  // always does.
  const error = canvasQuery.error ?? (chatId ? null : chatQuery.error);
  if (error || (isForeign && !chatId)) {
    // A foreign chat comes without an error, so `message` is false and the general text is shown.
    // An empty error message ends the same way.
    const message = error instanceof Error && error.message;
    return (
      <div role="alert" className="m-auto max-w-sm px-6 text-center text-sm">
        <p className="font-medium">Couldn't load this canvas</p>
        <p className="mt-1 text-secondary-foreground">{message || "Please try again."}</p>
        <Button
          variant="outline"
          size="sm"
          className="mt-4"
          analyticsId="global-ask-retry-canvas"
          analyticsCategory="global-ask"
          onClick={() => {
            void canvasQuery.refetch();
            void chatQuery.refetch();
          }}
        >
          Retry
        </Button>
      </div>
    );
  }
  const isLoading = canvasQuery.isLoading || (!chatId && chatQuery.isLoading);
  return (
    <div role="status" className="m-auto flex items-center gap-2 text-muted-foreground text-sm">
      <Icon name="IconLoader" className="animate-spin motion-reduce:animate-none" />
      {isLoading ? "Loading chat..." : "Preparing chat..."}
    </div>
  );
}

interface GlobalAskCanvasChatProps {
  readonly canvas: Canvas;
  readonly chatId: string;
  readonly onOpenCanvas: () => void;
}

/** What stands in the canvas itself, its proposed changes and files, is shown in the main window. */
function GlobalAskCanvasChat({ canvas, chatId, onOpenCanvas }: GlobalAskCanvasChatProps) {
  // The composer takes the focus as soon as it is there.
  focusComposerOf(chatId);
  return (
    <ChatComposerProvider canvasId={canvas.id} chatId={chatId}>
      <CanvasTextContext
        value={{ canvasNotVisible: true, opensElsewhere: true, onToggleCanvas: onOpenCanvas }}
      >
        <CanvasFileContext value={{ onOpenCanvasPanelFile: onOpenCanvas }}>
          <CanvasChat
            canvas={canvas}
            chatId={chatId}
            constrainHeight
            disableMessageEdits
            className="flex-1"
          />
        </CanvasFileContext>
      </CanvasTextContext>
    </ChatComposerProvider>
  );
}
