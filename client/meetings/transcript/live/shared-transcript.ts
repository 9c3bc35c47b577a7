import type { LiveTranscriptItem } from "@/api/types";
import { PENDING_PREFIX } from "@/client/meetings/transcript/transcript-items";
import { parseRecord } from "@/shared/plain-values";
import { bySegment, type LiveTranscriptState } from "./live-transcript";

/** Whoever records speaks up more often than that. */
export const SILENCE_MS = 5000;

const TYPE = "korvel:interim-transcript";

type LiveWords = Pick<LiveTranscriptState, "transcriptsBySourceChannel" | "pendingFinalTranscripts">;

/** What somebody else's machine records, as it last told. */
interface RemoteSession extends LiveWords {
  readonly lastUpdated: number;
}

/** By the key of its recording's session. */
export type RemoteSessions = ReadonlyMap<string, RemoteSession>;

export interface InterimBroadcast extends LiveWords {
  readonly recordingSessionKey: string;
}

export function writeInterimBroadcast(state: LiveTranscriptState): string {
  return JSON.stringify({
    type: TYPE,
    recordingSessionKey: state.recordingSessionKey ?? "",
    transcriptsBySourceChannel: Object.fromEntries(state.transcriptsBySourceChannel),
    pendingFinalTranscripts: state.pendingFinalTranscripts,
  });
}

/** Undefined for other broadcasts, and for one with anything in it that can't be shown. */
export function readInterimBroadcast(text: string): InterimBroadcast | undefined {
  const { type, recordingSessionKey, transcriptsBySourceChannel, pendingFinalTranscripts } =
    parseRecord(text) ?? {};
  if (type !== TYPE || typeof recordingSessionKey !== "string") return undefined;
  if (typeof transcriptsBySourceChannel !== "object" || !transcriptsBySourceChannel) return undefined;
  const channels = Object.entries(transcriptsBySourceChannel);
  if (!channels.every((channel): channel is [string, LiveTranscriptItem[]] => isLiveList(channel[1]))) {
    return undefined;
  }
  if (!isLiveList(pendingFinalTranscripts)) return undefined;
  // An item that passed for a stored one could be chosen to be changed.
  if (!pendingFinalTranscripts.every(({ id }) => id.startsWith(PENDING_PREFIX))) return undefined;
  return { recordingSessionKey, transcriptsBySourceChannel: new Map(channels), pendingFinalTranscripts };
}

function isLiveList(list: unknown): list is LiveTranscriptItem[] {
  return Array.isArray(list) && list.every(isLiveItem);
}

function isLiveItem(value: unknown): value is LiveTranscriptItem {
  const item: Record<string, unknown> = Object(value);
  const texts = [item.id, item.recording_id, item.text, item.start_time, item.end_time];
  const numbers = [item.channel, item.speaker];
  return (
    texts.every((text) => typeof text === "string") &&
    numbers.every((number) => typeof number === "number") &&
    (item.source === "microphone" || item.source === "system")
  );
}

/** Takes in what another machine tells of its session. A message without words ends it. */
export function hearBroadcast(
  sessions: RemoteSessions,
  message: InterimBroadcast,
  now: number,
): RemoteSessions {
  const { recordingSessionKey: key, transcriptsBySourceChannel, pendingFinalTranscripts } = message;
  const next = new Map(withoutSilent(sessions, now));
  const hasWords = transcriptsBySourceChannel.size > 0 || pendingFinalTranscripts.length > 0;
  if (key && hasWords) {
    return next.set(key, { transcriptsBySourceChannel, pendingFinalTranscripts, lastUpdated: now });
  }
  for (const other of [...next.keys()]) {
    if (other === key || (key && other.startsWith(`${key}:`))) next.delete(other);
  }
  return next;
}

/** The same map while all of them are heard. */
export function withoutSilent(sessions: RemoteSessions, now: number): RemoteSessions {
  const heard = [...sessions].filter(([, { lastUpdated }]) => now - lastUpdated <= SILENCE_MS);
  return heard.length === sessions.size ? sessions : new Map(heard);
}

/** Words on other machines that may still change. */
export function remoteInterimItems(sessions: RemoteSessions): LiveTranscriptItem[] {
  return [...sessions.values()]
    .flatMap(({ transcriptsBySourceChannel }) => [...transcriptsBySourceChannel.values()].flat())
    .map((item) => ({
      ...item,
      // Microphone and system hear at the same time what the machine plays aloud.
      id: `remote-interim-${item.source}-${item.channel}-${item.start_time}-${item.end_time}`,
    }));
}

/** Words on other machines that are on their way to the service, each once. */
export function remotePendingFinals(sessions: RemoteSessions): LiveTranscriptItem[] {
  const finals = [...sessions.values()].flatMap(({ pendingFinalTranscripts }) => pendingFinalTranscripts);
  return [...bySegment(finals).values()];
}
