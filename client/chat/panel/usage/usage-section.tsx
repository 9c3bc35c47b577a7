/*
 * Lays out a label and its figure, the bar below them and any further content. Segments are drawn
 * as they come, so callers filter and colour them beforehand and decide whether an empty list is
 * worth a section.
 */
import type { ReactNode } from "react";
import { StackedBarChart } from "@/client/kit/drawing/stacked-bar-chart";
import type { UsageSegment } from "./usage-segments";

interface UsageSectionProps {
  readonly label: string;
  readonly detail: string;
  /**
   * Names the bar for screen readers, apart from the visible label.
   */
  readonly barName: string;
  readonly segments: readonly UsageSegment[];
  readonly children?: ReactNode;
}

/** A figure over the bar of its parts. */
export function UsageSection({ label, detail, barName, segments, children }: UsageSectionProps) {
  return (
    <section>
      <p className="flex justify-between gap-3 text-xs">
        <span className="text-secondary-foreground">{label}</span>
        <span className="shrink-0 tabular-nums">{detail}</span>
      </p>
      <StackedBarChart orientation="horizontal" segments={segments} aria-label={barName} />
      {children}
    </section>
  );
}
