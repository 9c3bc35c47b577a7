/*
 * Seeds the feed with findings for one user, a few for the space "launch" and a long tail of
 * settled ones. The lists hold just what is special about an item; sow in seedFeed adds the
 * defaults, works out the time and stores the record. Age is counted in hours back from a fixed
 * moment, and an item's place in its list decides both its id and its age.
 */
import { HOUR_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { type FeedItemRecord, feedItems } from "../records/feed-items";
import { LAUNCH_PLAN, PRICING_QUESTIONS } from "./library";
import { NORTHWIND } from "./northwind";

/**
 * Fixed, so the items keep their dates whatever the clock says. An item that is 0 hours old gets
 * exactly this time.
 */
const NEWEST = Date.parse("2026-12-31T16:55:00.000Z");

/**
 * Kind, headline and body must be given; any other field may be, and then replaces the default in
 * sow.
 */
type Seed = Pick<FeedItemRecord, "kind" | "headline" | "body"> & Partial<FeedItemRecord>;

/**
 * Newest first. Putting a finding in the middle makes the later ones three hours older and gives
 * them new ids.
 */
const FINDINGS: Seed[] = [
  {
    kind: "alert",
    icon: "importer",
    headline: "Two issues of the beta launch are blocked by the importer",
    body: "Both wait for the old format to be read again:\n\n- **Northwind-212** Teams lose their folders\n- **Northwind-219** Dates are a day early\n\nBen looked at the first one yesterday.",
  },
  {
    kind: "idea",
    icon: "invitation",
    headline: "Six teams still have no date: write them before Friday?",
    body: "They answered the invitation but never chose a day. I can draft one message for each of them.",
  },
  {
    kind: "update",
    headline: "Halden Freight answered your question about the files",
    body: "They keep attachments for *ten years*, and each one is under 40 MB.",
  },
  {
    kind: "idea",
    emoji: "🗂️",
    icon: "no-such-picture",
    headline: "Three canvases say different things about pricing for small teams",
    body: `[Pricing questions](/m/${PRICING_QUESTIONS}) names five seats, the launch plan four.`,
  },
  {
    kind: "idea",
    icon: "interview",
    headline: "Turn last week's interviews into a list of wishes",
    body: "Seven people named the same three things.",
    started_by: "user_ana",
  },
  {
    kind: "alert",
    icon: "deadline",
    headline: "The press kit is due on Monday and has no pictures yet",
    body: "The agency asked for at least four.",
    started_by: "user_ana",
    started_canvas_id: LAUNCH_PLAN,
  },
  {
    kind: "update",
    icon: "release",
    headline: "The importer reads the old format again",
    body: "It went out this morning. Nobody has reported trouble since.",
    started_by: "user_ana",
    started_canvas_id: LAUNCH_PLAN,
    status: "done",
  },
];

/** What a year leaves behind. */
const SUBJECTS = [
  ["meeting", "The weekly sync has no notes"],
  ["customer-call", "A customer asked twice about exports"],
  ["budget", "Travel costs are above the plan"],
  ["hiring", "Two candidates wait for an answer"],
  ["security", "A shared link of the press kit is public"],
  ["roadmap", "The roadmap names a feature that shipped"],
] as const;
/**
 * More than the six subjects, so they repeat in turn.
 */
const DONE = 143;

/**
 * These name neither user nor space; seedFeed sets both when it sows them.
 */
const SPACE_FINDINGS: Seed[] = [
  {
    kind: "alert",
    icon: "outage",
    headline: "Search was slow for an hour on Tuesday",
    body: "It began with a large import.",
    started_by: "user_ben",
    started_canvas_id: LAUNCH_PLAN,
  },
  {
    kind: "idea",
    icon: "documentation",
    headline: "Write down how imports are planned",
    body: "Four people asked.",
  },
];

export function seedFeed({ store }: ServiceContext): void {
  // The seed is spread after the defaults, so its own values win. With the defaults last, each
  // item would be open and belong to user_ana.
  const sow = (seed: Seed, id: string, hoursAgo: number) =>
    feedItems(store).put({
      id,
      organization_id: NORTHWIND,
      user_id: "user_ana",
      space_key: null,
      emoji: null,
      icon: null,
      status: "open",
      is_closed: false,
      started_by: null,
      started_canvas_id: null,
      created_at: new Date(NEWEST - hoursAgo * HOUR_MS).toISOString(),
      ...seed,
    });
  // Three hours apart: the first is as old as NEWEST, the seventh is 6 * 3 = 18 hours older.
  for (const [index, seed] of FINDINGS.entries()) sow(seed, `feed_ana_${index}`, index * 3);
  for (const [index, seed] of SPACE_FINDINGS.entries()) {
    // Sets user_id to null explicitly, since sow would otherwise put in user_ana and the item
    // would belong to a user and a space at once.
    sow({ ...seed, user_id: null, space_key: "launch" }, `feed_launch_${index}`, index * 5);
  }
  for (let index = 0; index < DONE; index++) {
    // The remainder runs from 0 to 5, so item 6 takes the first subject again. The fallback is
    // never reached at run time; it gives the type a value where an index might find none.
    const [icon, headline] = SUBJECTS[index % SUBJECTS.length] ?? SUBJECTS[0];
    const seed = { kind: "update", icon, headline, body: "Settled.", status: "done" } as const;
    // Starts at 48 hours, well behind the oldest open finding at 18, so the settled items come
    // after all the others by date. Item 1 is 55 hours old, item 2 is 62.
    sow(seed, `feed_ana_done_${index}`, 48 + index * 7);
  }
}
