import type { CurrentUser } from "@/api/types";
import { appEvents } from "@/client/core/api/app-events";
import { USER_KEY, WAITING_WORDS_PREFIX } from "./keys";
import { getStorageItem, setStorageItem } from "./page-storage";

/** What somebody has written and the service doesn't have: drafts, and messages that haven't reached it. */
const WORDS = [
  /^draft:/,
  /^(home-chat|global-ask)-draft$/,
  /^chat-.+-(draft|draft-additions|initial-message|unsent-messages)$/,
  /^canvas-.+-written-chats$/,
];

/** Keeps the words of the person at this window until they come back. Whoever comes next may open the same chats. */
export function setWordsAside(): void {
  const userId = getStorageItem<CurrentUser>({ key: USER_KEY })?.id;
  const words = Object.entries(localStorage).filter(([key]) => holdsWords(key));
  if (!userId || words.length === 0) return;
  // Moved, not copied: the storage may be too full for both.
  forgetWords();
  setStorageItem({ key: WAITING_WORDS_PREFIX + userId, value: Object.fromEntries(words) });
}

/** Lays somebody's words back to where they were written, before a view looks for them. */
export function bringWordsBack(userId: string): void {
  const key = WAITING_WORDS_PREFIX + userId;
  const words = getStorageItem<Record<string, string>>({ key });
  if (!words) return;
  setStorageItem({ key });
  for (const [name, text] of Object.entries(words)) localStorage.setItem(name, text);
  appEvents.emit("words-returned");
}

/** Drops what the person at this window has written. */
export function forgetWords(): void {
  for (const key of Object.keys(localStorage)) if (holdsWords(key)) localStorage.removeItem(key);
}

/** Drops what waits for anybody's return. */
export function forgetWaitingWords(): void {
  for (const key of Object.keys(localStorage)) {
    if (key.startsWith(WAITING_WORDS_PREFIX)) localStorage.removeItem(key);
  }
}

function holdsWords(key: string): boolean {
  return WORDS.some((words) => words.test(key));
}
