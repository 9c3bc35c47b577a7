/*
 * Builds example forms for changes inside the workspace: canvases, folders, agents, runs, skills
 * and wiki claims. changesHere returns them as a table from change type to a list of forms, so
 * that one type can show several shapes. Constants at the top hold the references that several
 * forms share, built from the same ids as the seeded canvases. The caller supplies one file, which
 * the forms with attachments use.
 */
import type { ActionItemFile, ActionItemType } from "@/api/types";
import { canvasId } from "../canvas-seed";
import { ROLLOUT } from "../documents";
import { LAUNCH_PLAN } from "../library";
import type { Forms } from "./changes-outside";

/**
 * Exported so that whatever sows the wiki pages can use the same ids as the forms below.
 */
export const WIKI_PAGE = canvasId("wikibeta");
export const WIKI_OF_CUSTOMERS = canvasId("wikicustomers");

/**
 * As the seeds place the rollout canvas in folder_product, this is the folder it leaves in
 * canvas_move. Forms hold this very object and not a copy, so a write through one form would show
 * in the others.
 */
const PRODUCT = { id: "folder_product", title: "Product", url: "/folders/folder_product" };
/**
 * Has title where a folder_reference wants name, which is why the second folder_upsert spells the
 * reference out and takes only the url from here.
 */
const RELEASES = { id: "folder_releases", title: "Releases", url: "/folders/folder_releases" };

const BETA_WIKI = { id: WIKI_PAGE, title: "The beta", url: `/m/${WIKI_PAGE}` };

/**
 * Carries the same words as title and as name, because it is used as a reference to a canvas and
 * as one to an agent. canvasId gives the same result for the same name, so id and url agree.
 */
const WEEK_IN_REVIEW = {
  id: canvasId("weekinreview"),
  title: "Week in review",
  name: "Week in review",
  url: `/agents/${canvasId("weekinreview")}`,
};

/**
 * The time of day comes from start_at, 16:00 in Madrid, and the rule adds only the rhythm. The
 * changed agent below copies this trigger with its id and replaces the rule, so the form shows an
 * edited trigger instead of a new one.
 */
const FRIDAYS = {
  id: "trigger_weekinreview",
  type: "rrule",
  rrule_expression: "FREQ=WEEKLY;BYDAY=FR",
  timezone: "Europe/Madrid",
  start_at: "2026-10-09T16:00:00+02:00",
  next_run_at: null,
};

/**
 * The changed agent makes its prompt from this one by replacing the words ten lines and adding a
 * step 4. If those words go, replace finds nothing and returns the text as it was, without an
 * error; if a step is added here, the number 4 is taken.
 */
const REVIEW_PROMPT = `Every Friday, look at what changed in the product folder this week.

1. List the decisions that were taken, each with the canvas in which it stands
2. Name questions that have been open for more than a week
3. Write it into the canvas of this run, in at most ten lines`;

/**
 * Picks the matching names out of ActionItemType by their beginnings. A new canvas_, run_, skill_
 * or wiki_ type therefore lands here by itself, and the Record in the return type then fails to
 * compile until it has a form. automation_run begins differently and is added to the Record by
 * hand.
 */
type TypeHere = Extract<
  ActionItemType,
  | `canvas_${string}`
  | `run_${string}`
  | `skill_${string}`
  | `wiki_${string}`
  | "folder_upsert"
  | "agent_upsert"
>;

/** Changes of the workspace itself. Everybody in Northwind may make them, but for the deletion: that is Ben's. */
export function changesHere(file: ActionItemFile): Readonly<Record<TypeHere | "automation_run", Forms>> {
  // The same file twice, as an object and as an id, so the two lists have to stay in step. Both
  // kinds of run spread this in, while skill_create names the file by id alone.
  const withFile = { files: [file], file_ids: [file.id] };
  // Where a type has two forms, the first folder and the first agent are new and the second of
  // each changes an existing one, told apart by the reference. For wiki claims it is the other way
  // round: the first form names a page, the second gives title and wiki_key instead. In
  // canvas_edit, old_str has to occur letter for letter in context_excerpt. In the claims,
  // target_claim_text names the claim to be changed: one keeps its wording and gets new evidence,
  // one gets new words too, and one without it is simply added.
  return {
    canvas_create: [
      {
        title: "Rota for weekends",
        content:
          "Who answers the mailbox on which weekend.\n\n| Weekend | Who |\n| --- | --- |\n| 9 January | Rafael Costa |\n| 16 January | Samuel Osei |",
        folder: PRODUCT,
      },
    ],
    canvas_edit: [
      {
        canvas_reference: { id: LAUNCH_PLAN, title: "Launch plan", url: `/m/${LAUNCH_PLAN}` },
        context_excerpt:
          "Who answers support mail on the weekend?\nDo we keep the old importer for a month?\n\nCosts stay within the plan",
        old_str: "Do we keep the old importer for a month?",
        new_str: "Who tells the three teams that the old importer ends in a month?",
      },
    ],
    canvas_move: [
      {
        canvas: { id: ROLLOUT, title: "Rollout by region", url: `/m/${ROLLOUT}` },
        folder: RELEASES,
        original_folder: PRODUCT,
      },
    ],
    folder_upsert: [
      {
        folder_reference: null,
        icon: "🌱",
        name: "Beta teams",
        description: "What each of the forty teams told us",
        parent: PRODUCT,
        inherit_parent_permissions: true,
      },
      {
        folder_reference: {
          ...{ id: "folder_releases", url: RELEASES.url, name: "Releases", icon: "🚢", description: "" },
          ...{ parent: PRODUCT, inherit_parent_permissions: true },
        },
        icon: "🚀",
        name: "Releases and launches",
        description: "What went out, and what it changed",
        parent: PRODUCT,
        inherit_parent_permissions: true,
      },
    ],
    agent_upsert: [
      {
        name: "Late answers",
        prompt:
          "Look for questions in the support channel that nobody has answered for a day, and name them.",
        triggers: [
          {
            type: "rrule",
            rrule_expression: "FREQ=DAILY",
            timezone: "Europe/Berlin",
            start_at: "2027-01-04T08:00:00+01:00",
          },
        ],
        channels: [],
        enabled: true,
      },
      {
        agent_reference: {
          ...WEEK_IN_REVIEW,
          prompt: REVIEW_PROMPT,
          triggers: [FRIDAYS],
          channels: [],
          enabled: true,
        },
        name: "Week in review",
        prompt: `${REVIEW_PROMPT.replace("ten lines", "five lines")}\n4. Send it to the board`,
        triggers: [{ ...FRIDAYS, rrule_expression: "FREQ=WEEKLY;BYDAY=TH" }],
        channels: [],
        enabled: true,
      },
    ],
    automation_run: [
      {
        agent: WEEK_IN_REVIEW,
        prompt: "Look at the last two weeks: nobody was here on Friday.",
        ...withFile,
      },
    ],
    run_start: [
      {
        title: "Compare the answers of the beta teams",
        prompt: "Read what the teams wrote and say where they disagree.",
        ...withFile,
      },
    ],
    run_follow_up: [
      {
        canvas: { id: LAUNCH_PLAN, title: "Launch plan", url: `/m/${LAUNCH_PLAN}` },
        message: "Please add who looks after each opening day.",
      },
    ],
    skill_create: [
      {
        name: "Answer a late team",
        description: "Writes to teams that want to start later.",
        instructions: "Thank them, name **one** new date and say what to prepare.",
        files: [
          {
            path: "examples/short.md",
            type: "inline",
            content: "28 March is yours. Bring one plan.",
            content_type: "text/markdown",
          },
          { path: "note.md", type: "file", file_id: file.id },
        ],
      },
    ],
    skill_update: [
      {
        skill_reference: {
          id: canvasId("skilltone"),
          title: "Tone of voice",
          url: `/m/${canvasId("skilltone")}`,
          description: "Brings a text into the words that Northwind uses.",
          instructions:
            "We say *team*, not *account*. We promise dates only when they are in the launch plan.",
          license: null,
          compatibility: null,
        },
        name: "Tone of voice",
        description: "Brings a text into the words that Northwind uses, in every language.",
        instructions:
          "We say *team*, not *account*. We promise dates only when they are in the launch plan.\n\nNames of our pages stay in English.",
        license: "For Northwind only",
        files: [],
      },
    ],
    skill_delete: [
      {
        skill_reference: {
          id: canvasId("skillrelease"),
          title: "Release notes",
          url: `/m/${canvasId("skillrelease")}`,
        },
      },
    ],
    skill_install_github: [
      { github_url: "https://github.example/northwind/handbook/tree/main/skills/minutes" },
    ],
    wiki_claims_upsert: [
      {
        wiki_reference: BETA_WIKI,
        claims: [
          {
            text: "Support answers on weekends from 9 January.",
            status: "supported",
            evidence: [
              { kind: "canvas", canvas_id: WIKI_PAGE, history_id: null, author_id: "user_ana" },
              { kind: "url", url: "https://status.northwind.example/beta/support?week=2" },
              { kind: "reported", label: "Rafael in the weekly sync" },
            ],
          },
          {
            text: "The beta opens on 14 March with forty teams.",
            target_claim_text: "The beta opens on 14 March with forty teams.",
            status: "supported",
            evidence: [{ kind: "url", url: "https://northwind.example/press" }],
          },
          {
            text: "Teams in the Nordics and in Iberia go first.",
            target_claim_text: "Teams in the Nordics go first.",
            status: "contested",
            note: "Iberia asked for the same day.",
            evidence: [],
          },
        ],
      },
      {
        title: "Prices",
        wiki_key: "sales",
        claims: [
          { text: "A team of five pays as little as one person does elsewhere.", status: "supported" },
        ],
      },
    ],
    wiki_claims_move: [
      {
        wiki_reference: BETA_WIKI,
        target: { id: WIKI_OF_CUSTOMERS, title: "What customers say", url: `/m/${WIKI_OF_CUSTOMERS}` },
        claims: [{ text: "People look for words, not for places.", status: "supported", evidence: [] }],
      },
    ],
    wiki_claims_delete: [
      {
        wiki_reference: BETA_WIKI,
        claims: [{ text: "Teams in the Nordics go first.", status: "supported", evidence: [] }],
      },
    ],
  };
}
