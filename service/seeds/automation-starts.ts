/*
 * Completes automations that are already in the store: it writes instructions and grants to their
 * canvases, and triggers, channels and the user they run as to the automations themselves.
 * `seedAutomationStarts` finds each pair by the handle of its seed and passes over those it can't
 * find, so canvases, automations and channels have to be sown before. The helpers below it turn
 * short arguments into full trigger and channel records.
 */
import type { AutomationTrigger, BlueprintChannel, ExternalChannelType } from "@/api/types";
import type { ServiceContext } from "../context";
import { type AutomationRecord, automationOf, automations } from "../records/automations";
import { canvases } from "../records/canvases";
import { channels } from "../records/channels";
import { creatorGrant, type Grant } from "../records/grants";
import { storePolicy } from "../records/restrictions";
import type { Store } from "../store/store";
import { canvasId, EVERYONE, grantTo } from "./canvas-seed";

/**
 * `run_as_user_id` may be left out, and is then stored as null.
 */
interface StartsSeed extends Pick<AutomationRecord, "run_as_user_id"> {
  /**
   * Leads to the canvas through `canvasId`. The triggers repeat it in their own ids.
   */
  readonly handle: string;
  readonly instructions: string;
  readonly triggers: readonly AutomationTrigger[];
  /**
   * Pairs of a channel's type and its id in the store. Name and URL are looked up when the seed is
   * sown.
   */
  readonly channels?: readonly (readonly [ExternalChannelType, id: string])[];
  /**
   * Those besides the creator, whose own grant is added on writing.
   */
  readonly grants: readonly Grant[];
}

/**
 * Calls `schedule` and `event` while the module loads, which works because function declarations
 * are hoisted. Each `start_at` falls on a day that its rule allows: 2026-10-05 is a Monday and the
 * first of its month, which suits both the weekday rule and `1MO`, and 2026-10-08 is a Thursday.
 */
const STARTS: readonly StartsSeed[] = [
  {
    handle: "syncerrors",
    instructions: `Look up the accounts that could not sync during the night.

1. Group the errors by their cause
2. Try again where the outside service was only away for a while
3. Write down why the others could not sync, and who looks after them
`,
    triggers: [
      schedule("syncerrors", "FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR", "2026-10-05T05:30:00+05:30", "Asia/Kolkata"),
    ],
    run_as_user_id: "user_bot_triage",
    grants: [EVERYONE],
  },
  {
    handle: "crashreports",
    instructions: `Read every crash report that comes in.

- If the crash is known, add the report to its issue
- If it is new, open an issue with the version and the steps that lead there

Crashes that lose somebody's work come first.
`,
    triggers: [event("crashreports", "github.issue_opened")],
    channels: [
      ["linear_team", "linear_team_desktop"],
      ["slack_channel", "slack_channel_team_mobile"],
    ],
    grants: [EVERYONE],
  },
  {
    handle: "inboxdigest",
    instructions: `Sum up what has come into the support inbox since the last digest.

1. Name the letters that wait for an answer, the oldest first
2. Put the others together by what they are about
`,
    triggers: [
      schedule("inboxdigest", "FREQ=DAILY", "2026-10-05T07:00:00-03:00", "America/Sao_Paulo"),
      event("inboxdigest", "ingress_email.received"),
    ],
    grants: [EVERYONE],
  },
  {
    handle: "boardnumbers",
    instructions: `Collect the numbers for the next board meeting.

1. Revenue, new customers and customers who left, each beside the month before
2. What changed most, with one sentence on why

Where a source doesn't answer, say so instead of guessing.
`,
    triggers: [
      schedule("boardnumbers", "FREQ=MONTHLY;BYDAY=1MO", "2026-10-05T06:00:00+02:00", "Europe/Oslo"),
    ],
    run_as_user_id: "user_ingrid",
    grants: [grantTo("user_ana", "viewer"), grantTo("user_noah", "viewer")],
  },
  {
    handle: "oldbranches",
    instructions:
      "List the branches that are merged or that nobody has changed for three months, each with who made it. Delete none.\n",
    triggers: [
      schedule("oldbranches", "FREQ=WEEKLY;BYDAY=TH", "2026-10-08T15:00:00-06:00", "America/Mexico_City"),
    ],
    grants: [grantTo("user_ana", "viewer")],
  },
];

/** What the automations do that the company pays most for, what starts them, and who sees them. */
export function seedAutomationStarts({ store }: ServiceContext): void {
  store.transaction(() => {
    for (const seed of STARTS) {
      const canvas = canvases(store).get(canvasId(seed.handle));
      const automation = canvas && automationOf(store, canvas.id);
      // A seed without its canvas or automation is skipped silently, so a mistyped handle shows
      // only as an automation that stays as it was.
      if (!automation) continue;
      const { triggers, run_as_user_id = null } = seed;
      // The patch sets the whole list of grants, so the creator's has to be put in again beside
      // those of the seed.
      canvases(store).patch(canvas.id, {
        content: seed.instructions,
        grants: [creatorGrant(canvas.creator_id), ...seed.grants],
      });
      // Channels that aren't in the store drop out, since `flatMap` flattens the empty list to
      // nothing. A seed without channels writes an empty list.
      automations(store).patch(automation.id, {
        ...{ triggers, run_as_user_id },
        channels: (seed.channels ?? []).flatMap(([type, id]) => channelOf(store, type, id) ?? []),
      });
      // As when somebody chooses that: nothing is open with a person's own rights until they say so.
      if (run_as_user_id === canvas.creator_id) {
        storePolicy(store, automation.id, { version: 1, default_access: "no_access", system_overrides: [] });
      }
    }
  });
}

/**
 * `start_at` carries its own offset, which has to agree with `timezone` on that date: 05:30 at
 * +05:30 in Kolkata is midnight in UTC.
 */
function schedule(
  handle: string,
  rrule_expression: string,
  start_at: string,
  timezone: string,
): AutomationTrigger {
  // The service plans the next run when it starts.
  const plan = { rrule_expression, start_at, timezone, next_run_at: null };
  // One schedule per handle: a second one would get the same id.
  return { id: `trigger_${handle}`, type: "rrule", ...plan };
}

function event(handle: string, event_type: string): AutomationTrigger {
  // The prefix differs from that of `schedule`, so `inboxdigest` can have one of each without
  // their ids clashing.
  return { id: `event_${handle}`, type: "event", event_type, filters: {} };
}

/**
 * Takes name and URL from the stored channel, so that they agree with it, and gives undefined for
 * an unknown id, which the caller leaves out.
 */
function channelOf(store: Store, type: ExternalChannelType, id: string): BlueprintChannel | undefined {
  const channel = channels(store).get(id);
  if (!channel) return undefined;
  const origin = { origin_id: id, origin_name: channel.name, origin_url: channel.url };
  return { id: `trigger_${id}`, type, ...origin, require_mention: true, custom_trigger_word: null };
}
