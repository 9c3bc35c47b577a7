import { useEffect, useRef } from "react";
import { useSession } from "@/client/core/session/session";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";

/** After such a pause somebody counts as thinking, not as typing. */
const PAUSE_MS = 4000;

export interface TypingPlace {
  readonly canvasId: string;
  readonly chatId: string;
  /** Whether others take part in the chat. Nobody else reads a private one. */
  readonly isShared: boolean;
}

interface TellTyping {
  /** Called with every key press: others hear of the first only. */
  readonly typed: () => void;
  readonly stopped: () => void;
}

/** Lets everybody in the canvas know that the user writes in the chat. */
export function useTellTyping({ canvasId, chatId, isShared }: TypingPlace): TellTyping {
  const provider = useCanvasDocumentProvider(canvasId);
  const { user } = useSession();
  const telling = useRef<TellTyping>(null);

  useEffect(() => {
    if (!provider || !user || !isShared) return undefined;
    let pause: ReturnType<typeof setTimeout> | undefined;
    let lastKeyAt = 0;

    const stop = () => {
      if (pause === undefined) return;
      clearTimeout(pause);
      pause = undefined;
      provider.propagateChatTypingState(null, user);
    };
    // One timer for a whole stretch of typing: it looks how long ago the last key was.
    const wait = (duration: number) => {
      pause = setTimeout(() => {
        const rest = lastKeyAt + PAUSE_MS - performance.now();
        if (rest > 0) wait(rest);
        else stop();
      }, duration);
    };
    const typed = () => {
      lastKeyAt = performance.now();
      if (pause !== undefined) return;
      wait(PAUSE_MS);
      // The letter is drawn first.
      setTimeout(() => {
        if (pause !== undefined) provider.propagateChatTypingState(chatId, user);
      });
    };
    telling.current = { typed, stopped: stop };
    return () => {
      telling.current = null;
      stop();
    };
  }, [provider, user, chatId, isShared]);

  return { typed: () => telling.current?.typed(), stopped: () => telling.current?.stopped() };
}
