import { createContext, use } from "react";
import type { Canvas } from "@/api/types";

/** The canvas and the chat of a message list, for all its rows. Both change seldom. */
interface MessageListValues {
  readonly canvas: Canvas;
  readonly chatId: string;
  readonly isSharedChat: boolean;
  /** Missing where nobody may write their messages anew. */
  readonly onEditMessage?: ((messageId: string) => void) | undefined;
}

const NO_LIST: unique symbol = Symbol();

export const MessageListContext = createContext<MessageListValues | typeof NO_LIST>(NO_LIST);

export function useMessageList(): MessageListValues {
  const list = use(MessageListContext);
  if (list === NO_LIST) throw new Error("Rows of messages must stand within ChatMessageList");
  return list;
}

/** Whether the assistant works. Of a long chat only the rows in view ask: the others are left as they are. */
export const ChatBusyContext = createContext(false);

/**
 * Whether the row around a view is near what people see of the list, holds the focus or a selection. What is dear to
 * keep, such as an editor, ends while it isn't.
 */
export const RowInViewContext = createContext(true);
