import { useEffect, useRef, useState } from "react";
import { type ChatReader, type ChatReading, readChat, startOfReading } from "./chat-reader";

/** A chat that is only looked at, read for as long as the view is mounted and `enabled`. */
export function useChatStream(chatId: string, enabled: boolean) {
  const [reading, setReading] = useState<ChatReading>(() => startOfReading(chatId));
  const [retries, setRetries] = useState(0);
  const reader = useRef<ChatReader>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies(retries): each retry starts over.
  useEffect(() => {
    if (!enabled) return;
    const started = readChat(chatId, setReading);
    reader.current = started;
    return () => {
      started.stop();
      reader.current = null;
    };
  }, [chatId, enabled, retries]);

  const current = reading.state.id === chatId ? reading : startOfReading(chatId);
  return {
    ...current,
    isConnecting: enabled && current.isConnecting,
    retry: () => setRetries((count) => count + 1),
    loadOlder: () => reader.current?.loadOlder(),
  };
}
