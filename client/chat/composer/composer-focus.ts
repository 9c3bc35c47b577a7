let awaitedChatId: string | undefined;

/** Lets a chat's composer have the focus as soon as it is there. */
export function focusComposerOf(chatId: string): void {
  awaitedChatId = chatId;
}

/** Whether the composer of this chat was asked for. True once. */
export function takeComposerFocus(chatId: string): boolean {
  const isAwaited = awaitedChatId === chatId;
  if (isAwaited) awaitedChatId = undefined;
  return isAwaited;
}
