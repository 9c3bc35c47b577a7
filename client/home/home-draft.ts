import { atom, getDefaultStore } from "jotai";
import type { NewCanvasUpload } from "@/client/chat/new-canvas/new-canvas-upload";
import { releaseUpload } from "@/client/chat/new-canvas/new-canvas-upload";
import { appEvents } from "@/client/core/api/app-events";
import { onSessionChange } from "@/client/core/session/session-change";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import { throttle } from "@/client/core/ui/throttle";

const KEY = "home-chat-draft";
const WRITE_DELAY_MS = 300;

const store = getDefaultStore();
const write = throttle((text: string) => setStorageItem({ key: KEY, value: text || null }), WRITE_DELAY_MS, {
  leading: false,
});

/** Nothing until something is typed: what storage holds counts by then. */
const typedText = atom<string>();

/**
 * What somebody is writing on the home page. It belongs to the window, not to the page: a message may be accepted after
 * its page has gone, and must not stand there again.
 */
export const homeDraftAtom = atom(
  (get) => get(typedText) ?? getStorageItem<string>({ key: KEY }) ?? "",
  (_, set, text: string) => {
    set(typedText, text);
    write(text);
    if (text === "") write.flush();
  },
);

/** Files that wait for the message. They aren't stored. */
export const homeUploadsAtom = atom<readonly NewCanvasUpload[]>([]);

/** A message is becoming a chat. Somebody who leaves the page and comes back meanwhile can't send it twice. */
export const isSendingAtom = atom(false);

onSessionChange(() => {
  // Storage takes the last letters, too, and loses the text in a moment.
  write.flush();
  store.set(typedText, "");
  store.get(homeUploadsAtom).forEach(releaseUpload);
  store.set(homeUploadsAtom, []);
  store.set(isSendingAtom, false);
});
appEvents.on("words-returned", () => store.set(typedText, undefined));
window.addEventListener("pagehide", write.flush);
