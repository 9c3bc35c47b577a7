/*
 * Creates the first folders and canvases of Northwind, with hand-written texts and fixed times.
 * Two tables hold the content, and seedLibrary hands them row by row to sowFolder and sowCanvas in
 * one transaction, folders before the canvases that lie in them. Between them the rows cover the
 * different ways to get access: through a folder, through grants to single people, to admins, to
 * everyone or to whoever has the link.
 */
import type { ServiceContext } from "../context";
import type { Grant } from "../records/grants";
import { type CanvasSeed, canvasId, EVERYONE, grantTo, sowCanvas } from "./canvas-seed";
import { sowFolder } from "./folder-seed";
import { NORTHWIND } from "./northwind";

/**
 * These ids are constants of their own and exported, so that a canvas can be named from elsewhere
 * without spelling out its key again. Changing a key gives the canvas a new id, and links to the
 * old one no longer match.
 */
export const LAUNCH_PLAN = canvasId("launchplan");
export const HIRING_LOOP = canvasId("hiringloop");
export const WEEKLY_SYNC = canvasId("weeklysync");
export const PRICING_QUESTIONS = canvasId("pricingquestions");
export const SALARY_REVIEW = canvasId("salaryreview");
export const PRESS_KIT = canvasId("presskit");

/**
 * Names a role and no person, so the grant holds no list of people that would have to be kept up
 * to date.
 */
const ADMINS: Grant = { grantee_type: "admins", permission_level: "editor", source: "direct" };
/**
 * Gives reading only. In this library just the press kit carries it, next to the grant for
 * everyone.
 */
const ANYONE_WITH_THE_LINK: Grant = { grantee_type: "public", permission_level: "viewer", source: "direct" };

/** Id, name, icon, folder above, creator, who else may open it. */
const FOLDERS: [string, string, string | null, string | null, string, Grant[]][] = [
  ["folder_product", "Product", null, null, "user_ana", [EVERYONE]],
  ["folder_research", "Research", null, "folder_product", "user_leila", []],
  ["folder_interviews", "Interviews", "🎧", "folder_research", "user_leila", []],
  ["folder_people", "People", null, null, "user_sofia", [EVERYONE]],
  ["folder_board", "Board", null, null, "user_ingrid", [ADMINS]],
  ["folder_board_papers", "Papers", null, "folder_board", "user_ingrid", [grantTo("user_ben", "editor")]],
];

/**
 * A canvas here has either a folder or grants of its own. Launch plan, Hiring loop and Weekly sync
 * name a folder and leave grants out; the other three lie in no folder and say themselves who may
 * open them.
 */
const CANVASES: CanvasSeed[] = [
  {
    id: LAUNCH_PLAN,
    title: "Launch plan",
    creator_id: "user_ana",
    folder: "folder_product",
    updated_at: "2026-12-30T15:20:00.000Z",
    content: `We open the beta on **14 March** with forty teams. Ana Ruiz owns the invitation list, Ben Okafor the status page.

## Open questions

- Who answers support mail on the weekend?
- Do we keep the old importer for a month?

Costs stay within the plan as long as fewer than a tenth of the teams record daily.
`,
  },
  {
    id: HIRING_LOOP,
    title: "Hiring loop",
    creator_id: "user_sofia",
    folder: "folder_people",
    updated_at: "2026-12-29T10:05:00.000Z",
    content: `Four conversations, one week, one decision.

1. A first call about the person and the role
2. A piece of real work, done together
3. Two colleagues from other teams
4. Whoever will lead them
`,
  },
  {
    id: WEEKLY_SYNC,
    title: "Weekly sync · notes",
    creator_id: "user_freya",
    type: "meeting",
    folder: "folder_product",
    updated_at: "2026-12-28T09:40:00.000Z",
    content: "- The importer reads the old format again\n- Search is slow above ten thousand canvases\n",
  },
  {
    id: PRICING_QUESTIONS,
    title: "Pricing questions",
    creator_id: "user_ana",
    grants: [grantTo("user_ben", "editor"), grantTo("user_noah", "editor")],
    updated_at: "2026-12-22T16:10:00.000Z",
    content: "What does a team of five pay that only takes notes?\n",
  },
  {
    id: SALARY_REVIEW,
    title: "Salary review",
    creator_id: "user_ingrid",
    grants: [ADMINS],
    updated_at: "2026-12-18T12:00:00.000Z",
    content: "Bands for the coming year. Not to be shared before February.\n",
  },
  {
    id: PRESS_KIT,
    title: "Press kit",
    creator_id: "user_chloe",
    grants: [EVERYONE, ANYONE_WITH_THE_LINK],
    updated_at: "2026-12-12T08:00:00.000Z",
    content: "Northwind helps teams write down what they decide.\n",
  },
];

/** Folders and canvases: open ones, one that most people may not open, one that anybody with the link may read. */
export function seedLibrary({ store }: ServiceContext): void {
  // One transaction for both tables, so folders and canvases belong to a single write.
  store.transaction(() => {
    // The table lists a folder after the one it lies in: Product, then Research, then Interviews.
    // Keep that order when adding rows, so that a parent is already stored when its child is sown.
    for (const [id, name, icon, parent, creator, others] of FOLDERS) {
      // The papers are open to Ben, the board's folder above them isn't.
      sowFolder(store, { id, organization_id: NORTHWIND, name, icon, parent, creator, others });
    }
    // No organization is passed along, whereas seedHaldenCanvases hands over HALDEN as a third
    // argument.
    for (const canvas of CANVASES) sowCanvas(store, canvas);
  });
}
