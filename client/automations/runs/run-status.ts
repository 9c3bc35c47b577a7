import type { AgentRunStatus, Canvas } from "@/api/types";
import { runStatusOptions } from "./run-search";

/** The canvas of one run of an automation. */
export type BlueprintRun = Canvas;

/** What a run's state is called. Some people can't see its ring. */
export function runStatusLabel(status: AgentRunStatus): string {
  if (status === "cancelled") return "Cancelled";
  return runStatusOptions.find(({ value }) => value === status)?.label ?? "Unknown";
}

export function isRunInProgress({ agent_execution }: Pick<BlueprintRun, "agent_execution">): boolean {
  const status = agent_execution?.status;
  return status === "pending" || status === "running";
}

/** Lists can hold what the user only has a link to, of which nothing more is known. */
export function isListedRun({ type }: BlueprintRun): boolean {
  return type === "out";
}

export function hasInProgressRun(
  pages: readonly { readonly data: readonly BlueprintRun[] }[] | undefined = [],
): boolean {
  return pages.some(({ data }) => data.some((run) => isListedRun(run) && isRunInProgress(run)));
}

interface RingStyle {
  readonly color: string;
  /** The part of the circle that is drawn. */
  readonly arc: number;
  readonly spins: boolean;
}

const UNKNOWN_RING: RingStyle = { color: "var(--color-main-500)", arc: 1, spins: false };

const runStatusRingStyles: Readonly<Record<AgentRunStatus, RingStyle>> = {
  pending: { color: "var(--color-warning)", arc: 0.25, spins: true },
  running: { color: "var(--color-primary)", arc: 0.25, spins: true },
  error_retrying: { color: "var(--color-destructive)", arc: 0.5, spins: true },
  error_failed: { color: "var(--color-destructive)", arc: 0.5, spins: false },
  completed: { color: "var(--color-muted-foreground)", arc: 1, spins: false },
  cancelled: { color: "var(--color-border-strong)", arc: 1, spins: false },
};

/** The service may know more states than this version. */
export function runStatusRingStyle(status: string): RingStyle {
  return Object.hasOwn(runStatusRingStyles, status)
    ? runStatusRingStyles[status as AgentRunStatus]
    : UNKNOWN_RING;
}
