/*
 * Seeds two meeting canvases, each with a recording, its transcript and an attachment that ties
 * the recording to the canvas. No times are written for the lines: sowRecording starts a clock at
 * the beginning of the recording and moves it on by a pause and by the length of each text. The
 * recording ends where that clock stops, so it is stored after its lines, and the attachment after
 * the recording.
 */
import type { ServiceContext } from "../context";
import { canvasAttachments } from "../records/canvas-attachments";
import { recordingAnswer, recordings } from "../records/recordings";
import { transcriptItems } from "../records/transcript-items";
import type { Store } from "../store/store";
import { canvasId, EVERYONE, sowCanvas } from "./canvas-seed";

const LAUNCH_SYNC = canvasId("launchsync");
/** A canvas whose transcript is as long as they get. */
export const PLANNING_DAY = canvasId("planningday");
const PLANNING_DAY_LINES = 5000;

/** Who records is heard by the microphone, the others by what the computer plays. */
type Line = readonly [speaker: "me" | 0 | 1 | 2, text: string];

const LAUNCH: readonly Line[] = [
  ["me", "Morning! Mila, can you hear me?"],
  [0, "Loud and clear."],
  ["me", "Ingrid joins in a minute, she's still with the candidate. Let's begin with what we know."],
  ["me", "Good, everybody's here. Three things today: the date, the importer and who answers on weekends."],
  [1, "The date first. We said the fourteenth, and thirty-four teams are ready for it."],
  [0, "And the other six?"],
  [
    1,
    "They come with files from Halden Freight. The old importer doesn't read those, the new one does, but it's two days late.",
  ],
  [
    "me",
    "Then let them start a week later. I'd rather have six teams wait than forty teams with a date that moves.",
  ],
  [1, "Agreed. I'll write to them this afternoon."],
  [
    2,
    "The importer itself: what's left is the error log. Mila and I went through it yesterday, and there are four kinds of errors that matter.",
  ],
  [
    2,
    "Two of them are fixed. The third is a matter of the time zone, so I need somebody from Halden to send me a new file.",
  ],
  ["me", "I can ask Aaron. He has the whole archive."],
  [2, "Perfect. That leaves the weekends."],
  [0, "Who could do it? It has to be somebody who knows the importer."],
  [2, "My team can take the first two. After that we should look at how much comes in."],
  ["me", "And we should tell people on the status page that answers take longer on a Sunday."],
];

/**
 * Leaves out the first four lines of LAUNCH, so that the greetings don't come again with every
 * repeat. Twelve lines from there and eleven new ones make a round of 23.
 */
const PLANNING: readonly Line[] = [
  ...LAUNCH.slice(4),
  ["me", "Let's go through the quarter month by month."],
  [0, "In January most people are back from the seventh."],
  [1, "Search is the part that customers ask for first, so I'd begin there."],
  [2, "Nobody has looked at the numbers for small teams yet."],
  ["me", "How long does that take?"],
  [2, "Two weeks, if nothing comes in between."],
  [0, "Something always comes in between."],
  [1, "We decided last time that a week without meetings helps more than a new tool."],
  ["me", "Yes. Who keeps an eye on it?"],
  [0, "I'll do it, and I'll tell you when it slips."],
  [1, "Then the next point."],
];

/** What was said in two meetings. */
export function seedRecordings({ store }: ServiceContext): void {
  store.transaction(() => {
    sowCanvas(store, {
      id: LAUNCH_SYNC,
      title: "Launch sync",
      type: "meeting",
      creator_id: "user_ana",
      grants: [EVERYONE],
      updated_at: "2026-10-05T08:20:00.000Z",
      content: "1. The date\n2. The importer\n3. Who answers on weekends\n",
    });
    sowRecording(store, {
      id: "recording_launch_sync",
      canvas_id: LAUNCH_SYNC,
      user_id: "user_ana",
      startedAt: "2026-10-05T08:10:00.000Z",
      lines: LAUNCH,
    });
    sowCanvas(store, {
      id: PLANNING_DAY,
      title: "A day of planning",
      type: "meeting",
      creator_id: "user_ana",
      grants: [EVERYONE],
      updated_at: "2026-10-06T15:40:00.000Z",
      content: "What we want to have done by the end of the first quarter.\n",
    });
    // The 5000 lines are 217 full rounds of 23 and nine lines more, so the transcript stops within
    // a round.
    sowRecording(store, {
      id: "recording_planning_day",
      canvas_id: PLANNING_DAY,
      user_id: "user_ana",
      startedAt: "2026-10-06T08:00:00.000Z",
      lines: Array.from(
        { length: PLANNING_DAY_LINES },
        (_, index) => PLANNING[index % PLANNING.length] as Line,
      ),
    });
  });
}

/**
 * The id has to begin with recording_, because the ids of the lines are made by cutting off that
 * many characters.
 */
interface RecordingSeed {
  readonly id: string;
  readonly canvas_id: string;
  readonly user_id: string;
  readonly startedAt: string;
  readonly lines: readonly Line[];
}

/** How fast people speak, and how long they wait for each other. */
const LETTER_MS = 60;
/**
 * Comes before every line, the first one too.
 */
const PAUSE_MS = 1200;

function sowRecording(store: Store, { startedAt, lines, ...recording }: RecordingSeed): void {
  let time = Date.parse(startedAt);
  // Moves the clock on and returns the new time, so each call shifts all later ones. The first
  // launch line has 31 characters: it starts at 1200 ms and lasts 31 * 60 = 1860 ms, until 3060
  // ms; the next one starts at 4260 ms.
  const timeAfter = (ms: number) => {
    time += ms;
    return new Date(time).toISOString();
  };
  lines.forEach(([speaker, text], index) => {
    // The start has to be taken before the end, since both calls move the same clock.
    const start_time = timeAfter(PAUSE_MS);
    const end_time = timeAfter(text.length * LETTER_MS);
    // Both "me" and the first of the other voices are stored as speaker 0; only the source tells
    // them apart.
    transcriptItems(store).put({
      id: `transcript_item_${recording.id.slice("recording_".length)}_${index}`,
      canvas_id: recording.canvas_id,
      recording_id: recording.id,
      text,
      source: speaker === "me" ? "microphone" : "system",
      speaker: speaker === "me" ? 0 : speaker,
      start_time,
      end_time,
      language: "en",
      created_at: end_time,
      updated_at: end_time,
    });
  });
  // The parameters have taken startedAt and lines out of the seed, so the transcript isn't copied
  // into the recording. With no lines it would end at the moment it started.
  const stored = recordings(store).put({
    ...recording,
    transcription_language: "en",
    created_at: startedAt,
    ended_at: new Date(time).toISOString(),
    has_notes: true,
  });
  // Built from the stored recording, so it has to follow the put above. It points to no file, only
  // to the recording.
  canvasAttachments(store).put({
    id: `attachment_${recording.id}`,
    canvas_id: recording.canvas_id,
    file_id: null,
    thing: { type: "recording", recording: recordingAnswer(stored) },
    name: "",
    author_id: recording.user_id,
    version: 1,
    created_at: startedAt,
    updated_at: startedAt,
  });
}
