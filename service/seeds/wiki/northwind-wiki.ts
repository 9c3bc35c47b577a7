/*
 * Holds the contents of two wikis as plain data: a home page, the pages of the company's wiki and
 * those of the sales team. Nothing is stored from here; seedWiki passes each page to sowWikiPage,
 * which turns the handle into a canvas id and the claims into frontmatter. Prose refers to a claim
 * as #wiki-claim: followed by its slug, so both must be changed together. A claim needs no link,
 * though, and several have none. Three small helpers write the common kinds of evidence.
 */
import { canvasId } from "../canvas-seed";
import { HANDBOOK, INTERVIEW_NOTES, ROLLOUT } from "../documents";
import { LAUNCH_PLAN, PRICING_QUESTIONS, WEEKLY_SYNC } from "../library";
import type { PageSeed } from "./sow-wiki-page";

/** Nobody finds it any more. */
const DELETED_REPORT = canvasId("deletedreport");

/**
 * Evidence from a canvas, with the person who wrote it. No version is named here: storedClaim
 * looks it up when the page is sown and adds it as history_id, falling back to "history_deleted"
 * if it gets none, which is what the id of the deleted report is there to try. Because canvas_id
 * is required, evidence that rests on the page itself can't use this helper and is written out as
 * an object without that field.
 */
const says = (canvas_id: string, author_id: string) => ({ kind: "canvas", canvas_id, author_id });
/**
 * Evidence from a web page. The address is kept exactly as given, since nothing on the way to the
 * frontmatter parses or completes it. The lists below make use of that: one address carries a
 * query, another ends in a slash and a third has no scheme.
 */
const page = (url: string) => ({ kind: "url", url });
/**
 * Evidence that somebody passed on by word of mouth. There is only a label and nothing to open, so
 * storedClaim hands it through without looking up a version.
 */
const told = (label: string) => ({ kind: "reported", label });

/** What the first page of the wiki shows. */
export const HOME: PageSeed = {
  handle: "wikihome",
  title: "How Northwind works",
  icon: "🧭",
  entity_type: null,
  creator_id: "user_ana",
  updated_at: "2026-12-03T10:00:00.000Z",
  prose:
    "Who we are, what we build and how we decide. Start here on your first day, and look here before you ask.\n\n## Where to go on\n\n- Customers: who works with us, and what they hope for\n- Product: what it does today\n- Decisions: what holds until somebody decides anew",
  claims: [],
};

/**
 * Twelve pages, three for each entity_type. Those four names must match the sections that seedWiki
 * gives the wiki, letter for letter. A claim without a status is stored as supported, so only the
 * contested ones say so, with or without a note. Some entries are there for their edge cases: a
 * claim without evidence, a page without an icon, a measurement as evidence, and a canvas evidence
 * without canvas_id, which stands for the page itself. Handles become canvas ids, so each has to
 * be unique across both wikis and the agents.
 */
export const PAGES: readonly PageSeed[] = [
  {
    handle: "wikihalden",
    title: "Halden Freight",
    icon: "🚚",
    entity_type: "Customers",
    creator_id: "user_tomas",
    updated_at: "2026-12-17T15:10:00.000Z",
    prose:
      "Two hundred people, four sites. Notes are taken on paper and typed in the evening: [drivers write at the end of the shift](#wiki-claim:end-of-shift).\n\n[Two sites join in February](#wiki-claim:two-sites), the others when the importer reads their old files.",
    claims: [
      {
        slug: "end-of-shift",
        text: "Drivers write notes at the end of the shift",
        updated_at: "2026-12-17T15:10:00.000Z",
        evidence: [says(INTERVIEW_NOTES, "user_leila"), told("Their dispatcher, on the phone")],
      },
      {
        slug: "contract-june",
        text: "The contract ends in June",
        status: "contested",
        note: "Daniel has a draft for another year.",
        updated_at: "2026-12-16T09:00:00.000Z",
        evidence: [says(DELETED_REPORT, "user_daniel")],
      },
      {
        slug: "two-sites",
        text: "Two sites join in February",
        updated_at: "2026-12-15T11:30:00.000Z",
        evidence: [says(ROLLOUT, "user_freya"), page("https://halden.example/news/two-sites?from=wiki")],
      },
    ],
  },
  {
    handle: "wikifortyteams",
    title: "Forty beta teams",
    icon: "🏛️",
    entity_type: "Customers",
    creator_id: "user_freya",
    updated_at: "2026-12-14T08:20:00.000Z",
    prose:
      "Who takes part [from 14 March](#wiki-claim:from-14-march), what each team hopes for and who looks after them.",
    claims: [
      {
        slug: "from-14-march",
        text: "Forty teams take part from 14 March",
        updated_at: "2026-12-14T08:20:00.000Z",
        evidence: [says(LAUNCH_PLAN, "user_ana")],
      },
    ],
  },
  {
    handle: "wikifirstquestions",
    title: "What people ask first",
    icon: "💬",
    entity_type: "Customers",
    creator_id: "user_rafael",
    updated_at: "2026-12-11T16:45:00.000Z",
    prose:
      "The ten questions of every first call, with the answers that helped. [Most ask who can read along](#wiki-claim:who-reads).",
    claims: [
      {
        slug: "who-reads",
        text: "Most people first ask who can read along",
        updated_at: "2026-12-11T16:45:00.000Z",
        evidence: [told("Rafael, after thirty calls"), says(INTERVIEW_NOTES, "user_ruth")],
      },
    ],
  },
  {
    handle: "wikisearch",
    title: "Search",
    icon: "🔎",
    entity_type: "Product",
    creator_id: "user_emma",
    updated_at: "2026-12-10T12:00:00.000Z",
    prose:
      "Answers [within a second up to ten thousand canvases](#wiki-claim:within-a-second); slower above.\n\nIt finds words in titles first, then in texts.",
    claims: [
      {
        slug: "within-a-second",
        text: "Search answers within a second up to ten thousand canvases",
        updated_at: "2026-12-10T12:00:00.000Z",
        evidence: [says(WEEKLY_SYNC, "user_emma"), { kind: "measurement", value: "0.8 s" }],
      },
    ],
  },
  {
    handle: "wikiimporter",
    title: "Importer",
    icon: "📦",
    entity_type: "Product",
    creator_id: "user_jonas",
    updated_at: "2026-12-09T09:30:00.000Z",
    prose:
      "Brings notes of other tools here. [It reads the old format again](#wiki-claim:old-format), and [the old importer stays for a month](#wiki-claim:one-month).",
    claims: [
      {
        slug: "old-format",
        text: "The importer reads the old format again",
        updated_at: "2026-12-09T09:30:00.000Z",
        evidence: [says(WEEKLY_SYNC, "user_freya")],
      },
      {
        slug: "one-month",
        text: "The old importer stays for a month",
        status: "contested",
        updated_at: "2026-12-08T17:00:00.000Z",
        evidence: [says(LAUNCH_PLAN, "user_ben")],
      },
    ],
  },
  {
    handle: "wikirecording",
    title: "Recording",
    icon: "🎙️",
    entity_type: "Product",
    creator_id: "user_luca",
    updated_at: "2026-12-04T14:15:00.000Z",
    prose: "Meetings become notes while they run. [Nobody is recorded unasked](#wiki-claim:asked-first).",
    claims: [
      {
        slug: "asked-first",
        text: "Nobody is recorded without being asked",
        updated_at: "2026-12-04T14:15:00.000Z",
        evidence: [page("https://www.northwind.example/privacy/")],
      },
    ],
  },
  {
    handle: "wikiprices",
    title: "One price for small teams",
    icon: "⚖️",
    entity_type: "Decisions",
    creator_id: "user_noah",
    updated_at: "2026-12-07T10:40:00.000Z",
    prose: "[Up to five people pay one price](#wiki-claim:one-price), however much they record.",
    claims: [
      {
        slug: "one-price",
        text: "Teams of up to five people pay one price",
        updated_at: "2026-12-07T10:40:00.000Z",
        // Only three people may open it.
        evidence: [says(PRICING_QUESTIONS, "user_ana")],
      },
    ],
  },
  {
    handle: "wikiweekends",
    title: "Support on weekends",
    icon: "🛟",
    entity_type: "Decisions",
    creator_id: "user_rafael",
    updated_at: "2026-12-13T13:05:00.000Z",
    prose: "[Rafael and Samuel take turns](#wiki-claim:take-turns) until the beta is over.",
    claims: [
      {
        slug: "take-turns",
        text: "Rafael and Samuel take turns on weekends",
        updated_at: "2026-12-13T13:05:00.000Z",
        evidence: [{ kind: "canvas", author_id: "user_rafael" }],
      },
    ],
  },
  {
    handle: "wikihiring",
    title: "Hiring in four conversations",
    icon: "🌱",
    entity_type: "Decisions",
    creator_id: "user_sofia",
    updated_at: "2026-12-05T11:00:00.000Z",
    prose: "Four conversations, one week, one decision. [Nobody waits longer](#wiki-claim:one-week).",
    claims: [
      {
        slug: "one-week",
        text: "Everybody hears from us within a week",
        updated_at: "2026-12-05T11:00:00.000Z",
        evidence: [says(HANDBOOK, "user_sofia"), told("")],
      },
    ],
  },
  {
    handle: "wikiwordcanvas",
    title: "Canvas",
    icon: "📄",
    entity_type: "Words",
    creator_id: "user_olivia",
    updated_at: "2026-12-02T09:00:00.000Z",
    prose: "A text that several people write at the same time, with the chats about it.",
    claims: [
      {
        slug: "not-document",
        text: "We say canvas, never document",
        updated_at: "2026-12-02T09:00:00.000Z",
        evidence: [],
      },
    ],
  },
  {
    handle: "wikiwordsite",
    title: "Site",
    icon: null,
    entity_type: "Words",
    creator_id: "user_olivia",
    updated_at: "2026-12-01T09:20:00.000Z",
    prose: "A place where a customer's people work together. Halden Freight has four.",
    claims: [
      {
        slug: "four-sites",
        text: "Halden Freight has four sites",
        updated_at: "2026-12-01T09:20:00.000Z",
        evidence: [page("halden.example/sites")],
      },
    ],
  },
  {
    handle: "wikiwordopening",
    title: "Opening",
    icon: "🎈",
    entity_type: "Words",
    creator_id: "user_freya",
    updated_at: "2026-11-30T16:00:00.000Z",
    prose: "The day on which the teams of a region get the beta.",
    claims: [
      {
        slug: "four-openings",
        text: "There are four openings, one for each region",
        updated_at: "2026-11-30T16:00:00.000Z",
        evidence: [says(ROLLOUT, "user_freya")],
      },
    ],
  },
];

/**
 * The order counts here: seedWiki takes the first entry as the home page of the sales wiki, so a
 * new page belongs after it. That first page has neither an entity_type nor claims and is
 * therefore stored without frontmatter, just like HOME. The entity_type of the other one has to
 * match the only section of that wiki, "Talks". In contrast to HOME, which is sown on its own, the
 * home page here travels in the list with the rest.
 */
export const SALES_PAGES: readonly PageSeed[] = [
  {
    handle: "wikisales",
    title: "How we sell",
    icon: "🤝",
    entity_type: null,
    creator_id: "user_daniel",
    updated_at: "2026-11-25T10:00:00.000Z",
    prose: "What we promise, what we don't, and who says yes.",
    claims: [],
  },
  {
    handle: "wikisalesfirstcall",
    title: "The first call",
    icon: "📞",
    entity_type: "Talks",
    creator_id: "user_ethan",
    updated_at: "2026-11-24T15:30:00.000Z",
    prose: "Ask how they find things again, then [listen for ten minutes](#wiki-claim:ten-minutes).",
    claims: [
      {
        slug: "ten-minutes",
        text: "Whoever listens for ten minutes gets a second call",
        updated_at: "2026-11-24T15:30:00.000Z",
        evidence: [told("Ethan and Liam")],
      },
    ],
  },
];
