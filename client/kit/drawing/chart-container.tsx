import { type ComponentProps, type CSSProperties, createContext, type ReactNode, use, useId } from "react";
import { Legend, ResponsiveContainer, Tooltip } from "recharts";
import { useTheme } from "@/client/core/theme/theme";
import { cn } from "@/client/kit/cn";
import { type ChartConfig, chartColorProperties } from "./chart-config";
import "./chart.css";

const ChartContext = createContext<ChartConfig>({});

/** The configuration of the chart around a view; empty outside of one. */
export function useChartConfig(): ChartConfig {
  return use(ChartContext);
}

const FIRST_SIZE = { width: 320, height: 180 };

export interface ChartContainerProps extends Omit<ComponentProps<"div">, "children"> {
  config: ChartConfig;
  /** Drawn with until the frame has been measured. */
  initialDimension?: { width: number; height: number };
  minHeight?: number | undefined;
  /** One chart of the chart library. */
  children: ReactNode;
}

/** The frame of every chart, which gives it its size and its colours. */
export function ChartContainer({
  id,
  config,
  initialDimension = FIRST_SIZE,
  minHeight,
  className,
  style,
  children,
  ...props
}: ChartContainerProps) {
  const ownId = useId().replaceAll(":", "");
  const { value: theme } = useTheme();
  return (
    <ChartContext value={config}>
      <div
        data-slot="chart"
        data-chart={`chart-${id ?? ownId}`}
        // No picture: the arrow keys lead through its values.
        role={props["aria-label"] ? "figure" : undefined}
        {...props}
        className={cn("chart flex aspect-video justify-center text-xs", className)}
        style={{ ...chartColorProperties(config, theme), ...style } as CSSProperties}
      >
        <ResponsiveContainer initialDimension={initialDimension} minWidth={1} minHeight={minHeight}>
          {children}
        </ResponsiveContainer>
      </div>
    </ChartContext>
  );
}

export { Legend as ChartLegend, Tooltip as ChartTooltip };
