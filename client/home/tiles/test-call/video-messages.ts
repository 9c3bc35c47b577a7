import { isRecord, parseRecord } from "@/shared/plain-values";

const ENDED = 0;

/** Asks the player to tell how far it is. */
export const LISTENING = JSON.stringify({ event: "listening", channel: "widget" });

/** The page of a video with its player alone. `listener` is the origin of the page that wants to hear from it. */
export function videoAddress(site: string, videoId: string, listener: string): string {
  const options = new URLSearchParams({
    autoplay: "1",
    rel: "0",
    showinfo: "0",
    controls: "0",
    fs: "0",
    enablejsapi: "1",
    origin: listener,
  });
  return `${site}/embed/${encodeURIComponent(videoId)}?${options}`;
}

/** The player tells of its states in two forms of message, both JSON text. */
export function hasVideoEnded(message: unknown): boolean {
  // Others talk to windows too.
  const { event, info } = parseRecord(String(message)) ?? {};
  if (event === "onStateChange") return info === ENDED;
  return event === "infoDelivery" && isRecord(info) && info.playerState === ENDED;
}
