import type { AgentExecution, AgentRunStatus, Canvas } from "@/api/types";
import { progressRecords, type TurnEnd } from "../assistant/progress";
import type { ServiceContext } from "../context";
import { growingCollection } from "../store/growing-collection";
import type { Store, StoredRecord } from "../store/store";
import { automationOf, automations } from "./automations";
import { codingRunOf } from "./coding-runs";
import { userOf } from "./people";

/** What a canvas of type "workflow_run" came from. The assistant works in the canvas's chat. */
export interface AutomationRunRecord extends StoredRecord {
  /** The run's own canvas. */
  readonly canvas_id: string;
  readonly chat_id: string;
  readonly automation_id: string;
  /** Null when no person started it. */
  readonly invoked_by: string | null;
  /** Who has told the automation what to do, beside the one for whom it works. */
  readonly guided_by?: readonly string[];
  readonly created_at: string;
  /** What it said at its end, in a line. */
  readonly message?: string | null;
  /** What is known of a run that its chat doesn't tell of. Null: nobody wrote down how it went. */
  readonly noted?: Readonly<Pick<AgentExecution, "status" | "status_changed_at">> | null;
}

export const automationRuns = growingCollection<AutomationRunRecord>("automation-runs", {
  by: ["canvas_id", "chat_id", "automation_id"],
});

export function runOf(store: Store, canvasId: string): AutomationRunRecord | undefined {
  return automationRuns(store).listBy("canvas_id", canvasId)[0];
}

/** The run whose assistant works in this chat. */
export function runInChat(store: Store, chatId: string): AutomationRunRecord | undefined {
  return automationRuns(store).listBy("chat_id", chatId)[0];
}

const STATUS_BY_END: Record<TurnEnd, AgentRunStatus> = {
  answered: "completed",
  failed: "error_failed",
  stopped: "cancelled",
};

/** A run goes on whenever somebody asks on in its chat. Nothing when nobody knows how it went. */
export function runStatus(store: Store, { chat_id, noted }: AutomationRunRecord): AgentRunStatus | undefined {
  const progress = progressRecords(store).get(chat_id);
  if (!progress && noted !== undefined) return noted?.status;
  // Without any the chat was deleted.
  if (!progress) return "cancelled";
  if (progress.is_working) return "running";
  return progress.turn_end ? STATUS_BY_END[progress.turn_end] : "pending";
}

/** What lists of runs go by. */
interface RunInShort extends Pick<AutomationRunRecord, "automation_id" | "created_at"> {
  readonly status: AgentRunStatus | undefined;
}

const shortRuns = new WeakMap<Store, Map<string, RunInShort>>();

/** By the runs' canvases. Lists ask about every run there is, so that this much of each stays in memory once they have. */
function runsInShort(store: Store): ReadonlyMap<string, RunInShort> {
  const known = shortRuns.get(store);
  if (known) return known;
  const runs = new Map<string, RunInShort>();
  const keep = (run: AutomationRunRecord) => {
    const { canvas_id, automation_id, created_at } = run;
    runs.set(canvas_id, { automation_id, created_at, status: runStatus(store, run) });
  };
  for (const run of automationRuns(store).list()) keep(run);
  automationRuns(store).onChange((change) => {
    if (change.kind === "put") keep(change.record);
    else runs.delete(change.previous.canvas_id);
  });
  progressRecords(store).onChange((change) => {
    const run = runInChat(store, (change.kind === "put" ? change.record : change.previous).id);
    if (run) keep(run);
  });
  shortRuns.set(store, runs);
  return runs;
}

export function executionAnswer(service: ServiceContext, run: AutomationRunRecord): AgentExecution | null {
  const { store } = service;
  const status = runStatus(store, run);
  if (!status) return null;
  const progress = progressRecords(store).get(run.chat_id);
  return {
    status,
    // Why it failed, or what it said at its end.
    status_message: progress?.failure?.message ?? run.message ?? null,
    created_at: run.created_at,
    status_changed_at: progress?.changed_at ?? run.noted?.status_changed_at ?? run.created_at,
    invoked_by_user: userOf(service, run.invoked_by),
    state: null,
  };
}

/** How often an automation has run, and when it did last and will next. Nothing for any other canvas. */
export function runStats(
  store: Store,
  canvasId: string,
): Pick<Canvas, "run_count" | "last_run_at" | "next_run_at"> {
  const automation = automationOf(store, canvasId);
  if (!automation) return {};
  const runs = [...runsInShort(store).values()].filter((run) => run.automation_id === automation.id);
  const planned = (automation.enabled && automation.triggers) || [];
  const times = planned.flatMap((trigger) => (trigger.type === "rrule" && trigger.next_run_at) || []);
  return {
    run_count: runs.length,
    last_run_at: inOrder(runs.map(({ created_at }) => created_at)).at(-1) ?? null,
    next_run_at: inOrder(times)[0] ?? null,
  };
}

/** Schedules write their times in a zone of their own. */
function inOrder(times: readonly string[]): string[] {
  return times.toSorted((a, b) => Date.parse(a) - Date.parse(b));
}

interface RunFilters {
  /** The canvas of the automation whose runs are wanted. */
  readonly blueprint_id?: string;
  /** The automations themselves. */
  readonly workflow_id?: readonly string[];
  readonly run_status?: readonly AgentRunStatus[];
  readonly blueprint_enabled?: boolean;
}

/** Whether a canvas is a run, or an automation, of the kind that a list asks for. Without a filter all are. */
export function fitsRunFilters(
  store: Store,
  canvasId: string,
  { blueprint_id, workflow_id, run_status, blueprint_enabled }: RunFilters,
): boolean {
  if (blueprint_enabled !== undefined && automationOf(store, canvasId)?.enabled !== blueprint_enabled) {
    return false;
  }
  if (!blueprint_id && !workflow_id && !run_status) return true;
  const run = runsInShort(store).get(canvasId);
  if (workflow_id && !(run && workflow_id.includes(run.automation_id))) return false;
  if (blueprint_id && !(run && automations(store).get(run.automation_id)?.canvas_id === blueprint_id)) {
    return false;
  }
  if (!run_status) return true;
  const status = run ? run.status : codingRunOf(store, canvasId)?.status;
  return status !== undefined && run_status.includes(status);
}
