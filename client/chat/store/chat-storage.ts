import type { MessagePart } from "@/client/core/chat/message-part";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import type { FailedMessage } from "./chat-state";

/** By group of questions, those that the user closed without an answer. */
export type DismissedPrompts = Readonly<Record<string, readonly string[]>>;

export const dismissedPromptsKey = (chatId: string): string => `chat-${chatId}-dismissed-prompts`;
const failedMessageKey = (chatId: string): string => `chat-${chatId}-failed-message`;
const initialMessageKey = (chatId: string): string => `chat-${chatId}-initial-message`;

export function readFailedMessage(chatId: string): FailedMessage | undefined {
  return getStorageItem<FailedMessage>({ key: failedMessageKey(chatId) }) ?? undefined;
}

/** Kept, so that what couldn't be sent is still there after a restart. */
export function storeFailedMessage(chatId: string, failure: FailedMessage | null): void {
  setStorageItem({ key: failedMessageKey(chatId), value: failure });
}

/** The questions that the next message tells of, after which they are forgotten. */
export function takeDismissedPrompts(chatId: string): string[] {
  const key = dismissedPromptsKey(chatId);
  const dismissed = getStorageItem<DismissedPrompts>({ key }) ?? {};
  const prompts = Object.values(dismissed).flat();
  if (prompts.length > 0) {
    setStorageItem({ key, value: Object.fromEntries(Object.keys(dismissed).map((group) => [group, []])) });
  }
  return prompts;
}

/** What the user wrote before a recording, to be sent together with it. */
export function storeInitialMessage(chatId: string, parts: readonly MessagePart[]): void {
  setStorageItem({ key: initialMessageKey(chatId), value: parts });
}

export function takeInitialMessage(chatId: string): MessagePart[] | null {
  const key = initialMessageKey(chatId);
  const parts = getStorageItem<MessagePart[]>({ key });
  setStorageItem({ key, value: null });
  return parts;
}
