import { useSyncExternalStore } from "react";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";

/** The questions of the assistant that the user closed and that no message has told of, by their form. */
type DismissedPrompts = Readonly<Record<string, readonly string[]>>;

interface PromptGroup {
  readonly chatId: string;
  /** The id of the transcript's item that holds the questions. */
  readonly groupId: string;
}

export const dismissedPromptsKey = (chatId: string): string => `chat-${chatId}-dismissed-prompts`;

const watchers = new Set<() => void>();

export function useIsPromptGroupDismissed({ chatId, groupId }: PromptGroup): boolean {
  return useSyncExternalStore(watch, () => Object.hasOwn(readDismissed(chatId), groupId));
}

/** Closes questions without an answer. The next message tells the assistant so. */
export function dismissPromptGroup({ chatId, groupId }: PromptGroup, questions: readonly string[]): void {
  storeDismissed(chatId, { ...readDismissed(chatId), [groupId]: questions });
}

export function restorePromptGroup({ chatId, groupId }: PromptGroup): void {
  const { [groupId]: _, ...others } = readDismissed(chatId);
  storeDismissed(chatId, others);
}

/** The questions that the next message tells of. Their groups stay closed. */
export function takeDismissedPrompts(chatId: string): string[] {
  const dismissed = readDismissed(chatId);
  const prompts = Object.values(dismissed).flat();
  if (prompts.length > 0) {
    storeDismissed(chatId, Object.fromEntries(Object.keys(dismissed).map((groupId) => [groupId, []])));
  }
  return prompts;
}

/** Every reader and writer goes to the storage itself: a message that is sent right after must know of the change. */
function readDismissed(chatId: string): DismissedPrompts {
  return getStorageItem<DismissedPrompts>({ key: dismissedPromptsKey(chatId) }) ?? {};
}

function storeDismissed(chatId: string, dismissed: DismissedPrompts): void {
  const isEmpty = Object.keys(dismissed).length === 0;
  setStorageItem({ key: dismissedPromptsKey(chatId), value: isEmpty ? null : dismissed });
  for (const tell of watchers) tell();
}

function watch(watcher: () => void): () => void {
  watchers.add(watcher);
  // Other windows show the same chats.
  window.addEventListener("storage", watcher);
  return () => {
    watchers.delete(watcher);
    window.removeEventListener("storage", watcher);
  };
}
