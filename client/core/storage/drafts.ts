import { appEvents } from "@/client/core/api/app-events";
import { onSessionChange } from "@/client/core/session/session-change";
import { throttle } from "@/client/core/ui/throttle";
import { getStorageItem, setStorageItem } from "./page-storage";

const WRITE_DELAY_MS = 300;

/**
 * The place where something is written, which is its storage key, too. `waiting-words.ts` knows all of them: whoever uses
 * the window next finds nothing there.
 */
export type DraftKey = "home-chat-draft" | "global-ask-draft" | `draft:${string}`;

/** As storage has them, or will in a moment. Null where nothing is being written. */
const drafts = new Map<string, unknown>();
const unsaved = new Set<string>();
const listeners = new Set<() => void>();

export function getDraft(key: DraftKey): unknown {
  if (!drafts.has(key)) drafts.set(key, getStorageItem({ key }));
  return drafts.get(key);
}

/**
 * Keeps what somebody is writing by the place where they write it, not by the view: it is there again after a visit
 * elsewhere or a reload, and in every window. Null once it was sent.
 */
export function keepDraft(key: DraftKey, draft: unknown): void {
  drafts.set(key, draft);
  unsaved.add(key);
  save();
  // Nobody may find again what is out.
  if (draft === null) save.flush();
  tell();
}

/** Takes out what was sent, unless something else was written there since, perhaps in another window. */
export function dropSentDraft(key: DraftKey, sent: unknown): void {
  if (JSON.stringify(getDraft(key)) === JSON.stringify(sent)) keepDraft(key, null);
}

/** For what was sent and goes on being shown: it is the window's, and isn't kept any longer. */
export function settleDraft(key: DraftKey): void {
  unsaved.delete(key);
  setStorageItem({ key });
}

export function followDrafts(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

const save = throttle(
  () => {
    for (const key of unsaved) setStorageItem({ key, value: drafts.get(key) });
    unsaved.clear();
  },
  WRITE_DELAY_MS,
  { leading: false },
);

function tell(): void {
  for (const listener of listeners) listener();
}

window.addEventListener("pagehide", save.flush);
window.addEventListener("storage", ({ key }) => {
  if (key === null || !drafts.has(key) || unsaved.has(key)) return;
  drafts.set(key, getStorageItem({ key }));
  tell();
});
onSessionChange(() => {
  // Storage takes the last letters, too, and loses them in a moment.
  save.flush();
  for (const key of drafts.keys()) drafts.set(key, null);
  tell();
});
appEvents.on("words-returned", () => {
  drafts.clear();
  tell();
});
