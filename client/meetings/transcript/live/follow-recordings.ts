import { appBridge } from "@/client/core/bridge/app-bridge";
import type { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/window-collaboration";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import { type LiveTranscriptState, NOTHING_LIVE, recordingKey } from "./live-transcript";
import { readInterimBroadcast, SILENCE_MS, writeInterimBroadcast } from "./shared-transcript";
import {
  withBroadcast,
  withoutInterim,
  withoutLive,
  withoutRecording,
  withoutSilentSessions,
  withSpoken,
  withStored,
} from "./transcript-state";
import type { TranscriptStore } from "./transcript-store";

/** Words come in bursts. Each message holds all of them, so that one is enough for a burst. */
const SEND_AFTER_MS = 150;

/**
 * Hears what this machine records on a canvas, tells it to the others in the canvas's document and hears what theirs
 * record. Gives the function that ends all that.
 */
export function followRecordings(
  store: TranscriptStore,
  canvasId: string,
  provider: KorvelCollaborationProvider | null,
): () => void {
  let sending: ReturnType<typeof setTimeout> | undefined;
  const share = (live: LiveTranscriptState) => {
    clearTimeout(sending);
    if (!provider) return;
    sending = setTimeout(() => provider.sendBroadcastMessage(writeInterimBroadcast(live)), SEND_AFTER_MS);
  };
  let forgetting: ReturnType<typeof setTimeout> | undefined;
  const forgetSilent = () => {
    clearTimeout(forgetting);
    store.change((known) => withoutSilentSessions(known, Date.now()));
    const heard = [...store.state().remote.values()].map(({ lastUpdated }) => lastUpdated);
    if (heard.length === 0) return;
    // One millisecond later the quietest has been silent for too long.
    forgetting = setTimeout(forgetSilent, Math.min(...heard) + SILENCE_MS + 1 - Date.now());
  };

  const isHere = (recording: RecordingData) => recording.canvasId === canvasId;
  const ends = [
    appBridge.on("transcription-interim-data", (message) => {
      if (!isHere(message.ongoingRecording)) return;
      store.change((known) => withSpoken(known, message, Date.now()));
      share(store.state().live);
    }),
    appBridge.on("transcription-data", ({ transcripts, ongoingRecording }) => {
      if (isHere(ongoingRecording)) store.change((known) => withStored(known, transcripts));
    }),
    appBridge.on("transcription-stopped", ({ recording }) => {
      if (!isHere(recording)) return;
      store.change((known) => withoutRecording(known, recording));
      share({ ...NOTHING_LIVE, recordingSessionKey: recordingKey(recording) });
    }),
    // All that is heard of a recording that a page has stopped.
    appBridge.on("ongoing-recording-stopped", () => {
      if (store.state().live.transcriptsBySourceChannel.size === 0) return;
      store.change(withoutInterim);
      share(store.state().live);
    }),
    appBridge.on("ongoing-recording-created", (recording) => {
      if (isHere(recording)) store.change(withoutLive);
    }),
    provider?.onBroadcastMessage((text) => {
      const message = readInterimBroadcast(text);
      if (!message) return;
      store.change((known) => withBroadcast(known, message, Date.now()));
      forgetSilent();
    }),
  ];
  return () => {
    clearTimeout(sending);
    clearTimeout(forgetting);
    for (const end of ends) end?.();
  };
}
