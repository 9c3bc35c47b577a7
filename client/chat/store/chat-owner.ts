import type { ChatState } from "./chat-state";

/** Whose words the assistant answers: in a shared chat those of whoever wrote last. */
export function isChatTurnOwnedByUser(
  chat: ChatState | null | undefined,
  userId: string | null | undefined,
): boolean {
  if (!chat || !userId) return false;
  return !chat.isShared || chat.messages.findLast(({ role }) => role === "user")?.user?.id === userId;
}

/** Whether the assistant is changing something for this person. */
export function isAnyChatBusyForUser(
  chats: readonly ChatState[],
  userId: string | null | undefined,
): boolean {
  return chats.some(
    (chat) => chat.isLoading && chat.mode === "read_write" && isChatTurnOwnedByUser(chat, userId),
  );
}
