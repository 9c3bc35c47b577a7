import type { ReactNode } from "react";
import type { Canvas } from "@/api/types";

/** What `useOlderChatHistory` gives. */
export interface OlderChatHistory {
  readonly loadOlder: () => Promise<void> | void;
  readonly canLoadOlder: boolean;
  readonly isLoading: boolean;
}

export interface ChatMessageListProps {
  readonly canvas: Canvas;
  /** A chat that the canvas's state in this window holds. */
  readonly chatId: string;
  readonly olderHistory: OlderChatHistory;
  /** Stands behind the last message and scrolls with it, such as a failure. */
  readonly children?: ReactNode;
}

/**
 * The messages of one chat. It fills the height that it is given, scrolls in itself and must stand within the
 * `ChatComposerProvider`, to which it hands messages that are written anew. Key it by the chat.
 */
export function ChatMessageList(_props: ChatMessageListProps) {
  return null;
}
