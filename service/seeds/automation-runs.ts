import type { AgentRunStatus } from "@/api/types";
import { DAY_MS, SECOND_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { type AutomationRunRecord, automationRuns } from "../records/automation-runs";
import { automationOf } from "../records/automations";
import { type CanvasRecord, canvases } from "../records/canvases";
import { chatsOf } from "../records/chats";
import { canvasId, SOWN_AT, sowCanvas } from "./canvas-seed";

const DAYS = 40;

interface RunsSeed {
  readonly handle: string;
  readonly count: number;
  /** A run's title. Its canvas stands in lists beside that of the automation. */
  readonly title: string;
  /** How long a run takes, more or less. */
  readonly seconds: number;
  /** What runs that came to an end say of themselves. */
  readonly results: readonly string[];
  /** Who starts them besides the automation's schedule. */
  readonly invokers?: readonly string[];
  /** The newest runs, before those that are long over. */
  readonly newest?: readonly AgentRunStatus[];
}

const RUNS: readonly RunsSeed[] = [
  {
    handle: "weekinreview",
    count: 6,
    title: "What the product folder brought",
    seconds: 43,
    results: ["4 decisions, 2 questions still open", "Nothing decided, 3 questions still open"],
    invokers: ["user_ana"],
  },
  {
    handle: "supportanswers",
    count: 24,
    title: "Answer for #support",
    seconds: 18,
    results: [
      "Drafted a reply from Pricing questions",
      "Nothing in our canvases answers this. Left it to the team",
      "Drafted a reply from the status page's texts",
    ],
    invokers: ["user_rafael", "user_ana", "user_chloe"],
  },
  {
    handle: "syncerrors",
    count: 120,
    title: "Night's sync errors",
    seconds: 95,
    results: ["No errors", "3 accounts could not sync. Wrote down why", "1 account could not sync"],
    invokers: ["user_jonas"],
    newest: ["running", "pending", "error_retrying"],
  },
  {
    handle: "crashreports",
    count: 64,
    title: "New crash reports",
    seconds: 210,
    results: ["12 reports, 2 of a new kind", "5 reports, all known"],
  },
  {
    handle: "inboxdigest",
    count: 38,
    title: "Support inbox",
    seconds: 64,
    results: ["18 letters, 4 wait for an answer", "9 letters, none waits"],
    invokers: ["user_ben"],
  },
  { handle: "boardnumbers", count: 9, title: "Board numbers", seconds: 320, results: ["All numbers are in"] },
  { handle: "oldbranches", count: 1, title: "Old branches", seconds: 27, results: ["7 branches are merged"] },
];

/** What automations did in the last weeks, in every state that a run can be in. */
export function seedAutomationRuns({ store, clock }: ServiceContext): void {
  store.transaction(() => {
    for (const seed of RUNS) {
      const canvas = canvases(store).get(canvasId(seed.handle));
      const automation = canvas && automationOf(store, canvas.id);
      if (!automation) continue;
      for (let age = 0; age < seed.count; age++) {
        const startedAt = clock.now() - Math.round(((age + 0.1) / seed.count) * DAYS * DAY_MS);
        const run = describeRun(seed, age, startedAt);
        const id = canvasId(`${seed.handle}run${age}x`);
        sowRunCanvas(store, canvas, { id, title: seed.title, created_at: run.created_at });
        automationRuns(store).put({
          ...run,
          id: `run_${seed.handle}${age}`,
          canvas_id: id,
          chat_id: chatsOf(store, id)[0]?.id ?? "",
          automation_id: automation.id,
        });
      }
    }
  });
}

type RunDescription = Pick<AutomationRunRecord, "created_at" | "invoked_by" | "message" | "noted">;

/** The same for every data folder, and without a pattern that would be seen. */
function describeRun(
  { seconds, results, invokers = [], newest = [] }: RunsSeed,
  age: number,
  startedAt: number,
): RunDescription {
  const chance = (age * 7919 + seconds * 31) % 100;
  const status = newest[age] ?? (chance < 6 ? "error_failed" : chance < 10 ? "cancelled" : "completed");
  const took = seconds * SECOND_MS * (0.7 + ((age * 37) % 60) / 100);
  // Of some of the oldest nobody wrote down how they went.
  const isNoted = chance <= 95 || age <= 10;
  return {
    created_at: new Date(startedAt).toISOString(),
    invoked_by: (chance % 3 === 0 && invokers[age % invokers.length]) || null,
    message: isNoted ? messageOf(status, results[age % results.length]) : null,
    noted: isNoted ? { status, status_changed_at: new Date(startedAt + took).toISOString() } : null,
  };
}

function messageOf(status: AgentRunStatus, result: string | undefined): string | null {
  switch (status) {
    case "completed":
      return result ?? null;
    case "running":
      return "Reading what is new since the last run";
    case "error_retrying":
      return "The outside service didn't answer. Trying again";
    case "error_failed":
      return "The outside service didn't answer";
    default:
      return null;
  }
}

/** Whoever is let into the automation sees its runs. */
function sowRunCanvas(
  store: ServiceContext["store"],
  automation: CanvasRecord,
  { created_at, ...run }: Pick<CanvasRecord, "id" | "title" | "created_at">,
): void {
  const { creator_id } = automation;
  const grants = automation.grants.filter(({ grantee_user_id }) => grantee_user_id !== creator_id);
  // Lists of what was edited last begin with the canvases that people write.
  const canvas = { ...run, creator_id, content: "", updated_at: SOWN_AT };
  sowCanvas(store, { ...canvas, type: "workflow_run", grants });
  canvases(store).patch(run.id, { created_at });
}
