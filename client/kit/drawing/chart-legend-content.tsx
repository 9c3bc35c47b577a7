/*
 * Draws the legend of a chart from the items that the chart library passes in and the
 * configuration that the surrounding chart container shares through context. Each item drawn is
 * matched to its configuration entry, which supplies the label and, if it has one, an icon in
 * place of the colour square.
 */
import type { LegendPayload } from "recharts";
import { cn } from "@/client/kit/cn";
import { getChartConfigEntry } from "./chart-config";
import { useChartConfig } from "./chart-container";

export interface ChartLegendContentProps {
  /** Given by the chart library. */
  payload?: readonly LegendPayload[];
  /**
   * Decides which side gets the padding: below the legend when it stands at the top, otherwise
   * above it.
   */
  verticalAlign?: "top" | "middle" | "bottom";
  hideIcon?: boolean;
  /** Names the series of every item. */
  nameKey?: string;
  className?: string;
}

/** What the colours of a chart stand for. */
export function ChartLegendContent({
  payload = [],
  verticalAlign = "bottom",
  hideIcon = false,
  nameKey,
  className,
}: ChartLegendContentProps) {
  const config = useChartConfig();
  if (payload.length === 0) return null;
  return (
    <ul
      className={cn(
        "flex flex-wrap items-center justify-center gap-x-4 gap-y-1",
        verticalAlign === "top" ? "pb-3" : "pt-3",
        className,
      )}
    >
      {payload
        .filter(({ type }) => type !== "none")
        .map((item) => {
          // A given `nameKey` replaces the data key for the lookup, but a string key carried by
          // the item or its payload is tried before either. An item with the data key "sales" and
          // no key of its own gets `config.sales`.
          const key = nameKey ?? String(item.dataKey ?? "value");
          const entry = getChartConfigEntry(config, item, key);
          const OwnIcon = hideIcon ? undefined : entry?.icon;
          return (
            <li
              key={`${item.dataKey} ${item.value}`}
              className="flex items-center gap-1.5 [&>svg]:size-3 [&>svg]:text-muted-foreground"
            >
              {OwnIcon ? (
                <OwnIcon />
              ) : (
                <span
                  className="forced-color-adjust-none size-2 shrink-0 rounded-[2px]"
                  style={{ backgroundColor: item.color }}
                />
              )}
              {entry?.label}
            </li>
          );
        })}
    </ul>
  );
}
