/*
 * Sows automations from a table, each as two records: a canvas of type `agent` that holds title
 * and instructions, and an automation that points to it through `canvas_id`. Both ids are made
 * from the same handle, and all is written in one transaction.
 */
import type { ServiceContext } from "../context";
import { type AutomationRecord, automations } from "../records/automations";
import { type CanvasSeed, canvasId, EVERYONE, sowCanvas } from "./canvas-seed";

/**
 * Leaves out what `seedAutomations` fills in itself: the id comes from the handle, while type and
 * grants are the same for all.
 */
interface AutomationSeed extends Omit<CanvasSeed, "id" | "type" | "grants"> {
  /**
   * The seeds of automation runs name the same handles. If one is changed here alone, its runs are
   * skipped there.
   */
  readonly handle: string;
  /**
   * Stored as it stands. Triggers and channels may be missing, as with the automation that nothing
   * starts yet.
   */
  readonly definition: Pick<AutomationRecord, "enabled" | "triggers" | "channels">;
}

/**
 * `next_run_at` stays null, since a schedule here gives just its rule and its start. That start,
 * 2026-10-09, is a Friday, as the rule asks.
 */
const AUTOMATIONS: readonly AutomationSeed[] = [
  {
    handle: "weekinreview",
    title: "Week in review",
    creator_id: "user_ana",
    folder: "folder_product",
    updated_at: "2026-12-21T09:10:00.000Z",
    content: `Every Friday, look at what changed in the product folder this week.

1. List the decisions that were taken, each with the canvas in which it stands
2. Name questions that have been open for more than a week
3. Write it into the canvas of this run, in at most ten lines
`,
    definition: {
      enabled: true,
      triggers: [
        {
          id: "trigger_weekinreview",
          type: "rrule",
          rrule_expression: "FREQ=WEEKLY;BYDAY=FR",
          timezone: "Europe/Madrid",
          start_at: "2026-10-09T16:00:00+02:00",
          next_run_at: null,
        },
      ],
    },
  },
  {
    handle: "supportanswers",
    title: "Draft answers for support",
    creator_id: "user_ben",
    updated_at: "2026-12-17T14:30:00.000Z",
    content:
      "When somebody asks in the channel, look for the answer in our canvases and draft a short reply.\n",
    definition: {
      enabled: false,
      channels: [
        {
          id: "channel_supportanswers",
          type: "slack_channel",
          origin_id: "slack_channel_support",
          origin_name: "support",
          origin_url: "https://northwind.slack.example/archives/support",
          require_mention: true,
          custom_trigger_word: null,
        },
      ],
    },
  },
  {
    handle: "interviewthemes",
    title: "Themes of new interviews",
    creator_id: "user_ana",
    updated_at: "2026-12-15T11:00:00.000Z",
    content: "Read the interview notes that are new since the last run, and add their themes to the list.\n",
    // Nobody has decided yet when it runs.
    definition: { enabled: false },
  },
];

/** One automation that is on, one that is off and one that nothing starts yet. */
export function seedAutomations({ store }: ServiceContext): void {
  store.transaction(() => {
    // What remains after `handle` and `definition` are taken out is the canvas's part of the seed.
    for (const { handle, definition, ...canvas } of AUTOMATIONS) {
      const id = canvasId(handle);
      sowCanvas(store, { ...canvas, id, type: "agent", grants: [EVERYONE] });
      // `canvas_id` is the link by which an automation is found from its canvas.
      automations(store).put({ id: `blueprint_${handle}`, canvas_id: id, ...definition });
    }
  });
}
