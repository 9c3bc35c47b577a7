import { readTime } from "@/client/automations/runs/run-duration";
import { type BlueprintRun, isRunInProgress } from "@/client/automations/runs/run-status";

/** How many of the newest runs tell how an automation is doing. */
export const HEALTH_WINDOW_SIZE = 20;

export interface RunDurationEvent {
  readonly id: string;
  readonly durationMs: number;
  readonly startedAt: string;
}

/** How an automation has been doing lately. */
export interface AgentRunHealth {
  /** The newest first. */
  readonly windowRuns: readonly BlueprintRun[];
  readonly windowSize: number;
  readonly finishedCount: number;
  readonly succeededCount: number;
  readonly activeCount: number;
  /** In percent; null while nothing has finished. */
  readonly successRate: number | null;
  /** Of the runs that succeeded. */
  readonly durationEvents: readonly RunDurationEvent[];
  readonly avgDurationMs: number | null;
}

/** @param runs The newest first. */
export function computeAgentRunHealth(runs: readonly BlueprintRun[]): AgentRunHealth {
  const windowRuns = runs.slice(0, HEALTH_WINDOW_SIZE);
  const succeeded = windowRuns.filter(hasSucceeded);
  const failed = windowRuns.filter(({ agent_execution }) => agent_execution?.status === "error_failed");
  const finishedCount = succeeded.length + failed.length;
  const durationEvents = succeeded.flatMap((run) => durationEvent(run) ?? []);
  const durations = durationEvents.map(({ durationMs }) => durationMs);
  return {
    windowRuns,
    windowSize: windowRuns.length,
    finishedCount,
    succeededCount: succeeded.length,
    activeCount: windowRuns.filter(isActive).length,
    successRate: finishedCount === 0 ? null : Math.round((100 * succeeded.length) / finishedCount),
    durationEvents,
    avgDurationMs:
      durations.length === 0 ? null : durations.reduce((sum, each) => sum + each, 0) / durations.length,
  };
}

/** A run of which nobody wrote down how it went had no trouble that anybody noticed. */
function hasSucceeded({ agent_execution: execution }: BlueprintRun): boolean {
  return !execution || execution.status === "completed";
}

function isActive(run: BlueprintRun): boolean {
  return isRunInProgress(run) || run.agent_execution?.status === "error_retrying";
}

function durationEvent({
  id,
  created_at,
  updated_at,
  agent_execution: execution,
}: BlueprintRun): RunDurationEvent | undefined {
  const startedAt = execution?.created_at || created_at;
  const start = readTime(startedAt);
  const end = readTime(execution ? execution.status_changed_at : updated_at);
  if (!startedAt || start === undefined || end === undefined || end <= start) return undefined;
  return { id, durationMs: end - start, startedAt };
}

export interface RunStripState {
  readonly state: "success" | "failed" | "active" | "cancelled" | "unknown";
  readonly label: string;
}

/** How a run is marked in the strip. */
export function toRunStripState(run: BlueprintRun): RunStripState {
  const status = run.agent_execution?.status;
  if (status === "completed") return { state: "success", label: "Succeeded" };
  if (status === "error_failed") return { state: "failed", label: "Failed" };
  if (isActive(run)) return { state: "active", label: "Running" };
  if (status === "cancelled") return { state: "cancelled", label: "Cancelled" };
  return { state: "unknown", label: "Unknown" };
}
