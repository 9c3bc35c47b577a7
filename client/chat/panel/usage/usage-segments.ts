import type { AdditionalUsage, ModelUsage, UsageBreakdown } from "@/api/types";
import { chartSeriesColor, type StackedBarSegment } from "@/client/kit/drawing/stacked-bar-data";

export interface UsageSegment extends StackedBarSegment {
  readonly key: string;
}

/** From these percentages of the granted credits on, the bar changes its colour. */
const ALMOST_USED_UP = 90;
const MUCH_USED = 75;

const REMAINING_COLOR = "color-mix(in oklab, var(--color-foreground) 12%, transparent)";

/** A part of the bar for each model and each other kind of use that cost something. */
export function usageSegments(
  { models, additional_usage }: Pick<UsageBreakdown, "models" | "additional_usage">,
  nameOf: (model: string | null) => string,
): UsageSegment[] {
  const ofModels = models.map((usage, index) => ({
    key: `model:${modelKey(usage)}`,
    label: nameOf(usage.model),
    value: Number(usage.credits),
    color: chartSeriesColor(index),
  }));
  const additional = additional_usage.map((usage, index) => ({
    key: `additional:${additionalKey(usage)}`,
    label: usage.label,
    value: Number(usage.credits),
    color: chartSeriesColor(models.length + index),
  }));
  // Only now: a colour stands for a place in the list, also where a row beside it cost nothing.
  return [...ofModels, ...additional].filter(costsSomething);
}

export function modelKey({ model }: Pick<ModelUsage, "model">): string {
  return model ?? "unattributed";
}

export function additionalKey({ type, model }: AdditionalUsage): string {
  return `${type}:${model ?? "unknown"}`;
}

interface OrganizationCredits {
  readonly hasUsageData: boolean;
  readonly totalUsed: number;
  readonly totalGranted: number;
  readonly creditBalance: number;
  readonly pct: number;
}

/**
 * The parts of the bar for the organisation's used and remaining credits. Empty where they aren't known or none were
 * granted.
 */
export function organizationCreditSegments(credits: OrganizationCredits): UsageSegment[] {
  const { hasUsageData, totalUsed, totalGranted, creditBalance, pct } = credits;
  if (!hasUsageData || !(totalGranted > 0)) return [];
  return [
    { key: "used", label: "Used", value: totalUsed, color: usageLevelColor(pct) },
    { key: "remaining", label: "Remaining", value: creditBalance, color: REMAINING_COLOR },
  ].filter(costsSomething);
}

function usageLevelColor(percent: number): string {
  if (percent >= ALMOST_USED_UP) return "var(--color-destructive)";
  if (percent >= MUCH_USED) return "var(--color-amber-500, var(--color-chart-4))";
  return "var(--color-chart-1)";
}

function costsSomething({ value }: UsageSegment): boolean {
  return Number.isFinite(value) && value > 0;
}
