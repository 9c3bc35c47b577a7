import { useEffect, useState } from "react";
import { useSession } from "@/client/core/session/session";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import type { TypingPlace } from "./use-tell-typing";

/** Lets everybody in the canvas know that the user speaks a message. Gives the setter that says so. */
export function useTellDictating({ canvasId, chatId, isShared }: TypingPlace) {
  const provider = useCanvasDocumentProvider(canvasId);
  const { user } = useSession();
  const [isDictating, setIsDictating] = useState(false);
  useEffect(() => {
    if (!isDictating || !isShared || !provider || !user) return undefined;
    provider.propagateChatDictationState(chatId, user);
    return () => provider.propagateChatDictationState(null, user);
  }, [isDictating, isShared, provider, user, chatId]);
  return setIsDictating;
}
