import type { LiveTranscriptItem, TranscriptItem } from "@/api/types";
import { compareTranscriptItems, insertInOrder } from "@/client/meetings/transcript/transcript-items";
import type { LiveTranscript, RecordingData } from "@/shared/bridge/payloads/meetings";
import {
  hearChannel,
  type LiveTranscriptState,
  NOTHING_LIVE,
  recordingKey,
  SAME_TIME_MS,
  transcriptContentKey,
  transcriptSegmentKey,
} from "./live-transcript";
import {
  hearBroadcast,
  type InterimBroadcast,
  type RemoteSessions,
  remoteInterimItems,
  remotePendingFinals,
  withoutSilent,
} from "./shared-transcript";

/** All that is known of a canvas's transcript. */
export interface TranscriptState {
  /** What the service has, in order. */
  readonly stored: readonly TranscriptItem[];
  readonly live: LiveTranscriptState;
  readonly remote: RemoteSessions;
}

export const EMPTY_TRANSCRIPT: TranscriptState = { stored: [], live: NOTHING_LIVE, remote: new Map() };

/**
 * Takes in stored items, new ones and changed ones. A line that was on its way gives its place to the one that it has
 * become: of two that say the same, each stored item replaces one.
 */
export function withStored(state: TranscriptState, items: readonly TranscriptItem[]): TranscriptState {
  if (items.length === 0) return state;
  const given = new Map(items.map((item) => [item.id, item]));
  const kept = state.stored.map((item) => {
    const newer = given.get(item.id);
    given.delete(item.id);
    // What is the same object isn't drawn again.
    return newer && newer.updated_at !== item.updated_at ? newer : item;
  });
  const arrived = [...given.values()];
  return {
    ...state,
    stored: insertInOrder(kept, arrived, compareTranscriptItems),
    live: withoutArrived(state.live, arrived),
  };
}

/** The same for an answer with all there is: what isn't in it was deleted. */
export function withAllStored(state: TranscriptState, items: readonly TranscriptItem[]): TranscriptState {
  const ids = new Set(items.map(({ id }) => id));
  const stored = state.stored.filter(({ id }) => ids.has(id));
  return withStored(stored.length === state.stored.length ? state : { ...state, stored }, items);
}

function withoutArrived(live: LiveTranscriptState, arrived: readonly TranscriptItem[]): LiveTranscriptState {
  if (live.pendingFinalTranscripts.length === 0) return live;
  const counts = new Map<string, number>();
  for (const key of arrived.map(transcriptContentKey)) counts.set(key, (counts.get(key) ?? 0) + 1);
  const pendingFinalTranscripts = live.pendingFinalTranscripts.filter((item) => {
    const key = transcriptContentKey(item);
    const count = counts.get(key) ?? 0;
    counts.set(key, count - 1);
    return count <= 0;
  });
  return { ...live, pendingFinalTranscripts };
}

export function withoutStored(state: TranscriptState, ids: ReadonlySet<string>): TranscriptState {
  return { ...state, stored: state.stored.filter(({ id }) => !ids.has(id)) };
}

/** Takes in what the host tells of this machine's recording. */
export function withSpoken(state: TranscriptState, message: LiveTranscript, now: number): TranscriptState {
  return { ...state, live: hearChannel(state.live, message, new Date(now).toISOString()) };
}

/** Forgets what was being said on this machine. */
export function withoutLive(state: TranscriptState): TranscriptState {
  return state.live === NOTHING_LIVE ? state : { ...state, live: NOTHING_LIVE };
}

/** The same for one recording only. */
export function withoutRecording(state: TranscriptState, recording: RecordingData): TranscriptState {
  const key = recordingKey(recording);
  const session = state.live.recordingSessionKey;
  return session === key || session?.startsWith(`${key}:`) ? withoutLive(state) : state;
}

/** Nobody goes on with words that were being recognised when the recording ended. */
export function withoutInterim(state: TranscriptState): TranscriptState {
  return { ...state, live: { ...state.live, transcriptsBySourceChannel: new Map() } };
}

/** Takes in what another machine tells of its recording. */
export function withBroadcast(
  state: TranscriptState,
  message: InterimBroadcast,
  now: number,
): TranscriptState {
  if (message.recordingSessionKey === state.live.recordingSessionKey) return state;
  return adoptFinals({ ...state, remote: hearBroadcast(state.remote, message, now) });
}

/** A machine that falls silent takes nothing along that was final: it stays until the service has it. */
function adoptFinals(state: TranscriptState): TranscriptState {
  const { live, stored, remote } = state;
  const known = new Set(live.pendingFinalTranscripts.map(transcriptSegmentKey));
  const adopted = remotePendingFinals(remote).filter(
    // The service may have been faster than the machine that still waits for it.
    (item) => !known.has(transcriptSegmentKey(item)) && !stored.some((there) => saysTheSame(there, item)),
  );
  if (adopted.length === 0) return state;
  const pendingFinalTranscripts = [...live.pendingFinalTranscripts, ...adopted];
  return { ...state, live: { ...live, pendingFinalTranscripts } };
}

function saysTheSame(stored: TranscriptItem, item: LiveTranscriptItem): boolean {
  return stored.text === item.text && transcriptContentKey(stored) === transcriptContentKey(item);
}

/** Whether words arrive from this machine or another one. */
export function isBeingSpoken({ live, remote }: TranscriptState): boolean {
  return live.transcriptsBySourceChannel.size > 0 || remote.size > 0;
}

/** Forgets machines that were last heard too long ago. */
export function withoutSilentSessions(state: TranscriptState, now: number): TranscriptState {
  const remote = withoutSilent(state.remote, now);
  return remote === state.remote ? state : { ...state, remote };
}

/** The transcript as people read it, in the order in which things were said. */
export function joinTranscript({ stored, live, remote }: TranscriptState): readonly TranscriptItem[] {
  const interim = [...live.transcriptsBySourceChannel.values()].flat();
  // The service may tell sooner than the other machine that these words are final.
  const elsewhere = remoteInterimItems(remote).filter((item) => !isStored(stored, item));
  const said = [...live.pendingFinalTranscripts, ...interim, ...elsewhere];
  return said.length === 0 ? stored : insertInOrder(stored, said, compareTranscriptItems);
}

/** A source says one thing at a time: what began during a stored line is that line. */
function isStored(stored: readonly TranscriptItem[], item: LiveTranscriptItem): boolean {
  const start = Date.parse(item.start_time);
  const line = stored.findLast(
    ({ recording_id, source, start_time }) =>
      recording_id === item.recording_id &&
      source === item.source &&
      Date.parse(start_time) < start + SAME_TIME_MS,
  );
  return line !== undefined && Date.parse(line.end_time) > start;
}
