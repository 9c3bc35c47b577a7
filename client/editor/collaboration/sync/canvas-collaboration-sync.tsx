import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { clientSessionId } from "@/client/core/api/api-client";
import { readOthersChange } from "@/client/core/api/own-changes";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { useSession } from "@/client/core/session/session";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { followChangeNotice, parseChangeNotice } from "./change-notice";

/** Chats are read with the page. Within so short a time hardly one is begun or named. */
const SHORT_WAIT_MS = 1000;

const NOBODY = { refreshKeys: [], originUserId: null, originSessionId: null };
const JUST_OPENED = { ...NOBODY, propertiesChanged: ["action_items"] };
const ALL_CHANGED = { ...NOBODY, propertiesChanged: ["action_items", "chats", "transcript_items"] };

/** Keeps what this window has cached of a canvas in step with what others change. Draws nothing. */
export function CanvasCollaborationSync({ canvasId }: { readonly canvasId: string }) {
  const provider = useCanvasDocumentProvider(canvasId);
  const queryClient = useQueryClient();
  const userId = useSession().user?.id;

  useEffect(
    () =>
      provider?.onBroadcastMessage((text) => {
        const notice = parseChangeNotice(text, canvasId);
        const window = { userId, sessionId: clientSessionId };
        if (notice) readOthersChange(() => followChangeNotice(queryClient, canvasId, notice, window));
      }),
    [provider, canvasId, queryClient, userId],
  );

  useEffect(() => {
    // Refused, the canvas may be deleted, or closed to this person.
    const readAgain = () => {
      void queryClient.invalidateQueries({ queryKey: canvasQueryOptions(canvasId).queryKey });
    };
    // Let in again while connected, this person may do more or less than before. Whoever is left with the link alone
    // gets no other notice.
    const readAgainIfConnected = () => {
      if (provider?.synced) readAgain();
    };
    const listeners = {
      dismissed: readAgain,
      authenticationFailed: readAgain,
      authenticated: readAgainIfConnected,
    };
    for (const [event, listener] of Object.entries(listeners)) provider?.on(event, listener);
    return () => {
      for (const [event, listener] of Object.entries(listeners)) provider?.off(event, listener);
    };
  }, [provider, canvasId, queryClient]);

  useEffect(() => {
    if (!provider) return undefined;
    const startedAt = performance.now();
    // Notices that were sent before the connection stood, or while it was lost, are lost.
    const readAgain = () => {
      const hasWaited = performance.now() - startedAt > SHORT_WAIT_MS;
      followChangeNotice(queryClient, canvasId, hasWaited ? ALL_CHANGED : JUST_OPENED, {
        userId,
        sessionId: clientSessionId,
      });
    };
    provider.on("synced", readAgain);
    return () => void provider.off("synced", readAgain);
  }, [provider, canvasId, queryClient, userId]);

  return null;
}
