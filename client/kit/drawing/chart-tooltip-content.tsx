/*
 * Draws the tooltip of a chart from the entries that the chart library reports and the
 * configuration shared by the chart container. The heading is worked out first from the label or
 * the first entry, then the entries become rows, drawn by the caller's formatter or by the
 * built-in row. Both heading and rows find their texts through the same configuration lookup, but
 * they build the key for it differently.
 */
import type { ReactNode } from "react";
import type { TooltipPayloadEntry } from "recharts";
import { cn } from "@/client/kit/cn";
import { type ChartConfig, type ChartConfigEntry, getChartConfigEntry } from "./chart-config";
import { useChartConfig } from "./chart-container";

/**
 * The dashed mark is nothing but its border. Its background needs the important flag, because the
 * row sets the series colour as an inline background, which would otherwise win.
 */
const INDICATORS = {
  dot: "size-2.5 rounded-[2px]",
  line: "w-1 self-stretch rounded-full",
  dashed: "w-0 self-stretch border-[1.5px] border-dashed bg-transparent!",
};

export interface ChartTooltipContentProps {
  /** Given by the chart library, like `payload` and `label`. */
  active?: boolean;
  payload?: readonly TooltipPayloadEntry[];
  label?: string | number;
  indicator?: keyof typeof INDICATORS;
  hideLabel?: boolean;
  hideIndicator?: boolean;
  labelFormatter?: (label: ReactNode, payload: readonly TooltipPayloadEntry[]) => ReactNode;
  labelClassName?: string;
  /** Draws a whole row. */
  formatter?: (
    value: NonNullable<TooltipPayloadEntry["value"]>,
    name: string | number,
    item: TooltipPayloadEntry,
    index: number,
    payload: unknown,
  ) => ReactNode;
  /** Of every indicator; each has its series' colour unless given. */
  color?: string;
  /** Names the series of every item. */
  nameKey?: string;
  /** Names the series whose label heads the tooltip. */
  labelKey?: string;
  className?: string;
}

/** What a chart says about the place under the pointer. */
export function ChartTooltipContent({
  active = false,
  payload = [],
  label,
  indicator = "dot",
  hideLabel = false,
  hideIndicator = false,
  labelFormatter,
  labelClassName,
  formatter,
  color,
  nameKey,
  labelKey,
  className,
}: ChartTooltipContentProps) {
  const config = useChartConfig();
  const [first] = payload;
  if (!active || !first) return null;

  const labelText = hideLabel ? undefined : labelOf(config, first, { label, labelKey });
  // The formatter receives the label already looked up in the configuration, which can be
  // undefined, and isn't called when the label is hidden.
  const heading = labelFormatter && !hideLabel ? labelFormatter(labelText, payload) : labelText;
  const labelBlock = heading ? <div className={cn("font-medium", labelClassName)}>{heading}</div> : null;
  // A single entry with a line or dashed mark takes the heading into its row, so that the mark
  // stretches beside both texts. With two entries, or with dots, the heading stands above the
  // rows. Entries of type "none" still count here, as they are filtered out later.
  const isNested = payload.length === 1 && indicator !== "dot";

  return (
    <div
      className={cn(
        "grid min-w-32 items-start gap-1.5 rounded-md bg-popover px-2.5 py-1.5 text-foreground text-xs shadow-popover",
        className,
      )}
    >
      {!isNested && labelBlock}
      {payload
        .filter(({ type }) => type !== "none")
        .map((item, index) => {
          const { value, name } = item;
          // Tests against null and not for truth, so a value of 0 still reaches the formatter. An
          // entry without a value or a name falls back to the built-in row.
          const hasOwnRow = formatter && value != null && name != null;
          // The mark takes the first colour there is: the one given for the whole tooltip, then
          // the fill of the data item, then the colour of the series.
          return (
            <div key={`${item.dataKey} ${name}`} className="flex w-full items-center gap-2">
              {hasOwnRow ? (
                formatter(value, name, item, index, item.payload)
              ) : (
                <TooltipRow
                  item={item}
                  entry={getChartConfigEntry(config, item, nameKey ?? keyOf(name, item.dataKey))}
                  indicator={hideIndicator ? undefined : indicator}
                  color={color ?? item.payload?.fill ?? item.color}
                  label={isNested && labelBlock}
                />
              )}
            </div>
          );
        })}
    </div>
  );
}

interface TooltipRowProps {
  readonly item: TooltipPayloadEntry;
  readonly entry: ChartConfigEntry | undefined;
  readonly indicator: keyof typeof INDICATORS | undefined;
  readonly color: string | undefined;
  readonly label: ReactNode;
}

function TooltipRow({ item, entry, indicator, color, label }: TooltipRowProps) {
  const { value, name } = item;
  // An icon takes the place of the mark and shows even when the indicator is hidden.
  const OwnIcon = entry?.icon;
  return (
    <>
      {OwnIcon && <OwnIcon />}
      {!OwnIcon && indicator && (
        <span
          className={cn("shrink-0 forced-color-adjust-none", INDICATORS[indicator])}
          style={{ backgroundColor: color, borderColor: color }}
        />
      )}
      <div className="flex flex-1 items-end justify-between gap-4 leading-4">
        <div className="grid gap-1">
          {label}
          <span className="text-muted-foreground">{entry?.label ?? name}</span>
        </div>
        {value != null && (
          <span className="font-medium font-mono tabular-nums">
            {typeof value === "number" ? value.toLocaleString() : String(value)}
          </span>
        )}
      </div>
    </>
  );
}

interface LabelSources {
  readonly label: string | number | undefined;
  readonly labelKey: string | undefined;
}

function labelOf(config: ChartConfig, first: TooltipPayloadEntry, { label, labelKey }: LabelSources) {
  // The lookup gets an empty item, so that no key carried by an entry can take over from the
  // label. A label "jan" becomes the label of `config.jan`, or stays "jan" when there is none.
  if (!labelKey && label !== undefined) {
    return getChartConfigEntry(config, {}, String(label))?.label ?? label;
  }
  // Reached when a `labelKey` is given or the library reports no label. The heading then comes
  // from the configuration alone and is undefined if no entry matches.
  return getChartConfigEntry(config, first, labelKey ?? keyOf(first.dataKey, first.name))?.label;
}

/** The first of two names for a series. Some are functions, which name nothing. */
function keyOf(...names: unknown[]): string {
  // Numbers count as names, including 0, which becomes "0". A function followed by "sales" gives
  // "sales"; with no usable name at all the key is "value".
  const name = names.find((candidate) => typeof candidate === "string" || typeof candidate === "number");
  return String(name ?? "value");
}
