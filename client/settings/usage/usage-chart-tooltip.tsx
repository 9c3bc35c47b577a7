/*
 * Shows the amounts of one bucket, a line for each category and a total below. The chart library
 * passes `active` and `payload` when it renders the element, while `bucket` comes from the chart
 * and decides how the heading writes the time.
 */
import type { TooltipPayloadEntry } from "recharts";
import { usageCategories } from "./usage-categories";
import { totalOf, type UsageRow } from "./usage-data";
import { bucketTooltipLabel, formatCredits, type UsageBucketSize } from "./usage-formats";

interface UsageChartTooltipProps {
  readonly bucket: UsageBucketSize;
  /** Given by the chart library, like `payload`. */
  readonly active?: boolean;
  /**
   * Has an entry for each bar of the stack, and every entry carries the whole row in its own
   * `payload`.
   */
  readonly payload?: readonly TooltipPayloadEntry[];
}

/** The credits of the hour, day or week under the pointer. */
export function UsageChartTooltip({ bucket, active = false, payload = [] }: UsageChartTooltipProps) {
  // The first entry is enough, since all of them belong to the same row. The categories are then
  // read from the row itself.
  const row: UsageRow | undefined = payload[0]?.payload;
  if (!active || !row) return null;
  return (
    <div className="grid min-w-52 gap-1.5 rounded-md bg-popover px-3 py-2 text-foreground text-xs shadow-popover">
      <p className="font-medium">{bucketTooltipLabel(row.bucket_start, bucket)}</p>
      {usageCategories.map(({ key, creditsKey, label, color }) => (
        <div key={key} className="flex items-center gap-2">
          <span
            className="forced-color-adjust-none h-3 w-1 rounded-full"
            style={{ backgroundColor: color }}
          />
          <span className="flex-1 text-muted-foreground">{label}</span>
          <span className="font-mono tabular-nums">{formatCredits(row[creditsKey])}</span>
        </div>
      ))}
      <div className="flex justify-between gap-4 border-border border-t pt-1.5 font-semibold">
        <span>Total</span>
        <span className="font-mono tabular-nums">{formatCredits(totalOf(row))}</span>
      </div>
    </div>
  );
}
