/*
 * Draws prepared bars with the chart library, either as series over categories with axes, grid and
 * legend, or as one thin bar for the parts of a whole. Labels and colours go into a config that
 * the container shares with tooltip and legend. A whole's tooltip is shown in a layer on the body,
 * outside of the thin frame; the layer reports itself through state, and the next render hands it
 * to both the tooltip and the container.
 */
import { type ComponentProps, useState } from "react";
import { createPortal } from "react-dom";
import { Bar, BarChart, BarStack, CartesianGrid, XAxis, YAxis } from "recharts";
import type { ChartConfig } from "./chart-config";
import { ChartContainer, ChartLegend, ChartTooltip } from "./chart-container";
import { ChartLegendContent } from "./chart-legend-content";
import { ChartTooltipContent } from "./chart-tooltip-content";
import { formatChartTick, type PreparedStackedBars, stackedBarMargins } from "./stacked-bar-data";
import { moveTooltipLayer, TOOLTIP_LAYER_STYLE } from "./tooltip-layer";

/**
 * Digits of equal width keep the numbers on the axis aligned.
 */
const TICK_STYLE = { fontSize: 10, fontVariantNumeric: "tabular-nums" };
/**
 * Given to the stack and not to the single bars, so the ends of the whole bar are rounded and the
 * joints between parts stay straight.
 */
const CORNER_RADIUS = 4;

interface StackedBarDrawingProps {
  readonly bars: PreparedStackedBars;
  /**
   * Carries the role, the accessible name and the classes that the placeholder had, so both take
   * the same place.
   */
  readonly frame: ComponentProps<"div">;
  readonly size: { readonly width: number; readonly height: number; readonly minHeight: number };
  readonly isHorizontal: boolean;
  readonly showTooltip: boolean;
  readonly showLegend: boolean;
  readonly showGrid: boolean;
  readonly barSize: number;
}

/** Draws a `StackedBarChart` once the chart library is there. */
export function StackedBarDrawing({
  bars,
  frame,
  size,
  isHorizontal,
  showTooltip,
  showLegend,
  showGrid,
  barSize,
}: StackedBarDrawingProps) {
  const { data, categoryKey, series, isComposition, total } = bars;
  // State and not a ref, because the element exists only after the first commit and the chart must
  // render again to receive it.
  const [tooltipLayer, setTooltipLayer] = useState<HTMLElement | null>(null);
  // Series show their tooltip inside the chart; a whole's frame is too thin for that.
  const hasTooltipLayer = showTooltip && isComposition;
  // Keyed by the data key and not by the label, since two series may have the same label.
  const config: ChartConfig = Object.fromEntries(
    series.map(({ dataKey, label, color }) => [dataKey, { label, color }]),
  );

  // An interval of 0 keeps the library from leaving out categories where they get crowded.
  const categoryAxis = {
    type: "category",
    dataKey: categoryKey,
    interval: 0,
    tickMargin: isComposition ? 0 : 8,
  } as const;
  // A whole ends exactly at its total, so parts of 0.4 and 1.2 fill an axis from 0 to 1.6. For
  // series the library chooses the range itself.
  const valueAxis = {
    type: "number",
    domain: isComposition ? [0, total] : undefined,
    // Without decimals the axis would end behind the bar.
    allowDecimals: isComposition,
    tickMargin: 6,
    tickFormatter: formatChartTick,
  } as const;
  // A whole's axes still position the bar, but show neither ticks nor lines.
  const axisLook = { tickLine: false, axisLine: false, tick: isComposition ? false : TICK_STYLE };

  // The library's "vertical" layout means bars that lie on their side, so there the values run
  // along the x axis and the categories along the y axis. The layer's props come after the frame's
  // and would win over a prop of the same name. The layer itself lets pointer events through, so
  // it can't get between the pointer and the bar.
  return (
    <ChartContainer
      {...frame}
      {...(hasTooltipLayer && tooltipLayer && moveTooltipLayer(tooltipLayer))}
      config={config}
      initialDimension={size}
      minHeight={size.minHeight}
    >
      <BarChart
        data={data}
        layout={isHorizontal ? "vertical" : "horizontal"}
        margin={stackedBarMargins(isHorizontal, isComposition)}
        barCategoryGap={isComposition ? 0 : 8}
        barSize={barSize}
        accessibilityLayer
      >
        {showGrid && (
          <CartesianGrid strokeDasharray="3 3" vertical={isHorizontal} horizontal={!isHorizontal} />
        )}
        {isHorizontal ? (
          <>
            <XAxis {...axisLook} {...valueAxis} {...(isComposition && { orientation: "top", height: 1 })} />
            <YAxis {...axisLook} {...categoryAxis} width={isComposition ? 0 : 72} />
          </>
        ) : (
          <>
            <XAxis {...axisLook} {...categoryAxis} {...(isComposition && { height: 1 })} />
            <YAxis {...axisLook} {...valueAxis} width={isComposition ? 28 : 40} />
          </>
        )}
        {showTooltip && !isComposition && (
          <ChartTooltip
            shared={false}
            isAnimationActive={false}
            allowEscapeViewBox={{ x: false, y: true }}
            reverseDirection={{ x: false, y: true }}
            wrapperStyle={{ zIndex: 50 }}
            // The library names no category where the tooltip is about one bar.
            content={<ChartTooltipContent labelFormatter={(_label, [bar]) => bar?.payload?.[categoryKey]} />}
          />
        )}
        {hasTooltipLayer && (
          <ChartTooltip
            shared={false}
            isAnimationActive={false}
            cursor={false}
            portal={tooltipLayer}
            wrapperStyle={TOOLTIP_LAYER_STYLE}
            content={<ChartTooltipContent hideLabel indicator="line" />}
          />
        )}
        {showLegend && <ChartLegend itemSorter={null} content={<ChartLegendContent />} />}
        <BarStack radius={CORNER_RADIUS}>
          {series.map(({ dataKey, color }) => (
            <Bar
              key={dataKey}
              dataKey={dataKey}
              fill={color}
              isAnimationActive={false}
              {...(isComposition && series.length > 1 && { stroke: "var(--color-popover)", strokeWidth: 1 })}
            />
          ))}
        </BarStack>
      </BarChart>
      {hasTooltipLayer &&
        createPortal(
          <div
            ref={setTooltipLayer}
            data-slot="stacked-bar-chart-tooltip-portal"
            className="pointer-events-none fixed top-0 left-0 z-60"
          />,
          document.body,
        )}
    </ChartContainer>
  );
}
