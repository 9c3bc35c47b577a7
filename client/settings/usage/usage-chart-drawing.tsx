/*
 * Draws credits over time as stacked bars, with one `Bar` for each usage category in every bucket.
 * `usageCategories` gives the stacking order, and its `creditsKey` is at once the field read from
 * a row, the key in `CONFIG` and part of the fill's variable name, so the three have to change
 * together. Whether the bars grow is up to the caller, which passes `isGrowing` and hears through
 * `onGrown` when the growth has ended.
 */
import { Bar, BarChart, CartesianGrid, XAxis, YAxis } from "recharts";
import { ChartContainer, ChartLegend, ChartTooltip } from "@/client/kit/drawing/chart-container";
import { ChartLegendContent } from "@/client/kit/drawing/chart-legend-content";
import { usageCategories } from "./usage-categories";
import { UsageChartTooltip } from "./usage-chart-tooltip";
import type { UsageRow } from "./usage-data";
import { bucketTickLabel, formatCompactCredits, type UsageBucketSize } from "./usage-formats";

/**
 * Has an entry such as `agents_credits` with the label "Automations" and that category's color.
 */
const CONFIG = Object.fromEntries(
  usageCategories.map(({ creditsKey, label, color }) => [creditsKey, { label, color }]),
);
/**
 * Merely a size to begin with; the container's classes give it the full width.
 */
const FIRST_SIZE = { width: 600, height: 240 };
const MARGIN = { top: 8, right: 0, bottom: 0, left: 0 };
const AXIS_LOOK = { tickLine: false, axisLine: false } as const;
const AMOUNTS_WIDTH_PX = 46;
const LABEL_GAP_PX = 32;
/**
 * Keeps a period of few buckets from being drawn as a few very broad blocks.
 */
const BAR_MAX_PX = 32;
const GROWTH_MS = 400;
/**
 * Clockwise from the top left, so the lower corners stay square.
 */
const TOP_CORNERS: [number, number, number, number] = [3, 3, 0, 0];

interface UsageChartDrawingProps {
  readonly rows: readonly UsageRow[];
  readonly bucket: UsageBucketSize;
  readonly isGrowing: boolean;
  /**
   * Comes from the last category's bar alone, not once for each bar of the stack.
   */
  readonly onGrown: () => void;
}

/** The chart itself, which brings the chart library with it. */
export function UsageChartDrawing({ rows, bucket, isGrowing, onGrown }: UsageChartDrawingProps) {
  // Bars are stacked in the order they are drawn, so the last category lies uppermost. It gets the
  // round corners.
  const top = usageCategories.at(-1);
  return (
    <ChartContainer
      config={CONFIG}
      initialDimension={FIRST_SIZE}
      aria-label={`Credits used: ${usageCategories.map(({ label }) => label).join(", ")}`}
      className="aspect-auto h-64 w-full"
    >
      <BarChart
        // Another period is another chart: under a resting pointer this one would tell a bucket that isn't there.
        key={`${bucket} ${rows[0]?.bucket_start} ${rows.length}`}
        data={rows}
        margin={MARGIN}
        accessibilityLayer
      >
        <CartesianGrid vertical={false} strokeDasharray="3 3" />
        <XAxis
          {...AXIS_LOOK}
          dataKey="bucket_start"
          tickFormatter={(start: string) => bucketTickLabel(start, bucket)}
          minTickGap={LABEL_GAP_PX}
          interval="preserveStartEnd"
          tickMargin={8}
        />
        <YAxis {...AXIS_LOOK} width={AMOUNTS_WIDTH_PX} tickFormatter={formatCompactCredits} />
        <ChartTooltip
          isAnimationActive={false}
          cursor={{ strokeWidth: 0 }}
          content={<UsageChartTooltip bucket={bucket} />}
        />
        <ChartLegend itemSorter={null} content={<ChartLegendContent />} />
        {usageCategories.map((category) => (
          <Bar
            key={category.key}
            dataKey={category.creditsKey}
            stackId="usage"
            fill={`var(--color-${category.creditsKey})`}
            maxBarSize={BAR_MAX_PX}
            // Not for people who want less motion.
            isAnimationActive={isGrowing ? "auto" : false}
            animationDuration={GROWTH_MS}
            animationEasing="ease-out"
            {...(category === top && { radius: TOP_CORNERS, onAnimationEnd: onGrown })}
          />
        ))}
      </BarChart>
    </ChartContainer>
  );
}
