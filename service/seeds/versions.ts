/*
 * Gives the launch plan a history of 45 versions, written oldest first. The text of a version is
 * put together from passages that each know when they came and went, and its time is worked out
 * backwards from the newest. The last version takes the text the canvas holds now, so the history
 * ends at what people see. The canvas must therefore be sown before, and nothing happens if it is
 * missing or already has versions.
 */
import { DAY_MS, MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { documentStateFromMarkdown } from "../documents/canvas-text";
import { addVersion, versionsOf } from "../documents/versions";
import { canvases } from "../records/canvases";
import { LAUNCH_PLAN } from "./library";

const VERSIONS = 45;
/**
 * Months count from zero, so this is 30 December, 15:20 UTC.
 */
const NEWEST_AT = Date.UTC(2026, 11, 30, 15, 20);

/** From 9:45 until 15:20. */
const MORNING_MS = (5 * 60 + 35) * MINUTE_MS;

/**
 * Taken in turn by version number modulo 7: version 1 gets the second entry, version 7 the first.
 */
const AUTHORS = ["user_ana", "user_ben", "user_ben", "user_ana", "user_mila", "user_freya", "user_ana"];

/** A text, the version in which it came and the one in which it went. */
type Passage = readonly [text: string, from: number, to?: number];

const BEGINNING: Passage[] = [
  ["We open the beta in spring.", 1, 6],
  ["We open the beta in March with a few teams.", 6, 17],
  ["We open the beta on **7 March** with ten teams. Ana Ruiz owns the invitation list.", 17, 28],
  [
    "We open the beta on **14 March** with twenty teams. Ana Ruiz owns the invitation list, Ben Okafor the status page.",
    28,
    43,
  ],
  [
    "We open the beta on **14 March** with forty teams. Ana Ruiz owns the invitation list, Ben Okafor the status page.",
    43,
  ],
];

/**
 * Together with the other two lists, something comes or goes in each version from 2 to 44, so no
 * two neighbours among them read the same. Keep that in mind when moving a number.
 */
const QUESTIONS: Passage[] = [
  ["Who writes the invitation?", 2, 9],
  ["Do we need a page of our own for it?", 3, 13],
  ["What do we call it?", 4, 5],
  ["Which languages come first?", 5, 22],
  ["Can people invite others?", 7, 19],
  ["How do teams tell us what is missing?", 8, 25],
  ["Is there a price yet?", 10, 12],
  ["Who looks after the status page?", 11, 20],
  ["Which teams do we ask first?", 14, 43],
  ["Do old files open in the new version?", 15, 30],
  ["May we name the teams?", 16, 33],
  ["Does legal have to read the terms again?", 18, 36],
  ["What happens to the data when the beta ends?", 21, 38],
  ["Is the mobile page good enough?", 23, 27],
  ["Who answers support mail on the weekend?", 24],
  ["How many can record at the same time?", 26, 41],
  ["Do we show it at the spring fair?", 29, 34],
  ["Who speaks at the opening?", 31, 39],
  ["Will the importer be ready?", 32, 42],
  ["Do we keep the old importer for a month?", 43],
];

const END: Passage[] = [
  ["Costs are open.", 35, 37],
  ["Costs stay within the plan.", 37, 40],
  ["Costs stay within the plan as long as few teams record daily.", 40, 44],
  ["Costs stay within the plan as long as fewer than a tenth of the teams record every day.", 44, 45],
];

/** How the launch plan came to be. More versions than one page of its history holds. */
export function seedVersions({ store }: ServiceContext): void {
  const canvas = canvases(store).get(LAUNCH_PLAN);
  // People may have written in a data folder from before.
  if (!canvas || versionsOf(store, canvas.id).length > 0) return;
  store.transaction(() => {
    for (let version = 1; version <= VERSIONS; version += 1) {
      const text = version === VERSIONS ? canvas.content : textAt(version);
      // Versions 4, 9, 14 and so on up to 44. They keep a person as their author all the same.
      const isAssistant = version % 5 === 4;
      const made = {
        canvas_id: canvas.id,
        title: canvas.title,
        author_id: AUTHORS[version % AUTHORS.length] ?? null,
        source: isAssistant ? "assistant" : "user",
        modified_at: new Date(timeOf(version)).toISOString(),
      } as const;
      addVersion(store, made, [documentStateFromMarkdown(text)], text);
    }
  });
}

/** An afternoon and the morning before it; the further back, the more days lie between two of them. */
function timeOf(version: number): number {
  // Even ages fall in the afternoon, odd ones in the morning of the same day. Age 2 lies one day
  // back; age 44 has 22 days stretched to 62, which puts version 1 on 29 October. Times rise
  // strictly with the version.
  const age = VERSIONS - version;
  const days = Math.floor(age / 2);
  return NEWEST_AT - Math.round(days * (1 + days / 12)) * DAY_MS - (age % 2) * MORNING_MS;
}

function textAt(version: number): string {
  // A passage stands from its first version up to, but not including, the one in which it went;
  // without an end it stays.
  const standing = (passages: readonly Passage[]) =>
    passages.filter(([, from, to = VERSIONS + 1]) => from <= version && version < to).map(([text]) => text);
  const questions = standing(QUESTIONS).map((question) => `- ${question}`);
  // Version 1 has no questions yet, so their empty block is dropped here instead of leaving a gap.
  // The heading stays.
  return [...standing(BEGINNING), "## Open questions", questions.join("\n"), ...standing(END)]
    .filter(Boolean)
    .join("\n\n");
}
