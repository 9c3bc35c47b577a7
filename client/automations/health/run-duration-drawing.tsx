/*
 * Draws the points as a filled line with Recharts, in the order they come, and shows a tooltip for
 * the active point. Each point carries its start text along with the number, so the tooltip reads
 * the text from the point itself instead of looking it up. Durations stay in milliseconds until
 * the tooltip formats them. RunDurationChart loads this module through a dynamic import.
 */
import { Area, AreaChart, XAxis, YAxis } from "recharts";
import { formatCompactDuration } from "@/client/automations/runs/run-duration";
import { ChartContainer, ChartTooltip } from "@/client/kit/drawing/chart-container";
import { ChartTooltipContent } from "@/client/kit/drawing/chart-tooltip-content";
import type { RunDurationPoint } from "./run-duration-chart";

/**
 * The key is the Area's dataKey, and the same word stands in var(--color-duration), which paints
 * the line and the fill; rename them together.
 */
const CONFIG = { duration: { label: "Duration", color: "var(--color-primary)" } };
/**
 * 64 is the height of the h-16 class at a root font of 16 px, so the first drawing already has the
 * final height.
 */
const FIRST_SIZE = { width: 240, height: 64 };
/**
 * The 6 at the top leaves room for the active dot, whose radius is 3, on the highest point; the
 * zero sides let the line run to the edges.
 */
const MARGIN = { top: 6, right: 0, bottom: 0, left: 0 };
const DOT_RADIUS_PX = 3;

interface RunDurationDrawingProps {
  readonly points: readonly RunDurationPoint[];
}

/** The chart itself, which brings the chart library with it. */
export function RunDurationDrawing({ points }: RunDurationDrawingProps) {
  return (
    <ChartContainer
      config={CONFIG}
      initialDimension={FIRST_SIZE}
      aria-label="Duration of runs"
      className="aspect-auto h-16 w-full [&_.recharts-surface]:rounded-b-lg"
    >
      <AreaChart data={points} margin={MARGIN} accessibilityLayer>
        <XAxis dataKey="label" hide />
        <YAxis hide />
        <ChartTooltip
          isAnimationActive={false}
          // Higher than the chart itself.
          allowEscapeViewBox={{ x: false, y: true }}
          wrapperStyle={{ zIndex: 50 }}
          content={
            <ChartTooltipContent
              hideLabel
              indicator="line"
              formatter={(value, _name, _item, _index, point) => (
                <RunDurationTooltip
                  startedText={(point as RunDurationPoint).startedText}
                  durationMs={Number(value)}
                />
              )}
            />
          }
        />
        <Area
          dataKey="duration"
          type="natural"
          stroke="var(--color-duration)"
          strokeWidth={1.5}
          fill="var(--color-duration)"
          fillOpacity={0.12}
          dot={false}
          activeDot={{ r: DOT_RADIUS_PX }}
          isAnimationActive={false}
        />
      </AreaChart>
    </ChartContainer>
  );
}

interface RunDurationTooltipProps {
  readonly startedText: string;
  readonly durationMs: number;
}

/**
 * An empty startedText leaves out its term and its value together, so the two-column grid keeps
 * its pairs.
 */
function RunDurationTooltip({ startedText, durationMs }: RunDurationTooltipProps) {
  return (
    <dl className="grid flex-1 grid-cols-[auto_1fr] gap-x-4 gap-y-1 [&>dd]:text-right [&>dd]:font-mono [&>dd]:tabular-nums [&>dt]:text-muted-foreground">
      {startedText && (
        <>
          <dt>Started</dt>
          <dd>{startedText}</dd>
        </>
      )}
      <dt>Duration</dt>
      <dd>{formatCompactDuration(durationMs)}</dd>
    </dl>
  );
}
