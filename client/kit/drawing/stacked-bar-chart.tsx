import { cn } from "@/client/kit/cn";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { prepareStackedBarData, type StackedBarSource } from "./stacked-bar-data";

interface StackedBarOptions {
  /** `horizontal` lays the bars on their side. */
  orientation?: "vertical" | "horizontal";
  className?: string;
  showTooltip?: boolean;
  /** On for series unless given, like `showGrid`. */
  showLegend?: boolean;
  showGrid?: boolean;
  /** How thick a bar is, in pixels. */
  barSize?: number;
  "aria-label"?: string;
}

export type StackedBarChartProps = StackedBarOptions & StackedBarSource;

const drawing = lateModule(() => import("./stacked-bar-drawing"));

const COMPOSITION_FRAMES = {
  horizontal: { className: "h-8 w-full", width: 320, height: 32, minHeight: 32 },
  vertical: { className: "h-64 w-24", width: 96, height: 256, minHeight: 256 },
};
const SERIES_FRAME = { className: "h-72 w-full", width: 320, height: 288, minHeight: 200 };

/** Several series over categories, or the parts of one whole as a thin bar. Nothing where all is zero. */
export function StackedBarChart({
  orientation = "vertical",
  className,
  showTooltip = true,
  showLegend,
  showGrid,
  barSize,
  "aria-label": name,
  ...source
}: StackedBarChartProps) {
  const Drawing = useLateModule(drawing)?.StackedBarDrawing;
  const bars = prepareStackedBarData(source);
  if (!bars) return null;

  const { isComposition } = bars;
  const { className: frameClasses, ...size } = isComposition ? COMPOSITION_FRAMES[orientation] : SERIES_FRAME;
  const frame = {
    role: "img",
    "data-orientation": orientation,
    "aria-label": [name, bars.series.map(({ label }) => label).join(", ")].filter(Boolean).join(": "),
    className: cn("aspect-auto", frameClasses, className),
  };
  // The place is kept while the chart library loads.
  if (!Drawing) return <div {...frame} />;
  return (
    <Drawing
      bars={bars}
      frame={frame}
      size={size}
      isHorizontal={orientation === "horizontal"}
      showTooltip={showTooltip}
      showLegend={showLegend ?? !isComposition}
      showGrid={showGrid ?? !isComposition}
      barSize={barSize ?? (isComposition ? 10 : 32)}
    />
  );
}
