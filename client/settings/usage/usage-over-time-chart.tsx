/*
 * Loads the usage of the chosen period and passes it to a chart whose code is fetched separately.
 * While another period loads, the previous answer stays in place, so the spinner is for the first
 * load only.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useState } from "react";
import { useApiQuery } from "@/client/core/api/queries";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { usageSeries } from "./usage-data";
import { useUsagePeriod } from "./use-usage-period";

const drawing = lateModule(() => import("./usage-chart-drawing"));

/** Credits by category, for every hour, day or week of the period. */
export function UsageOverTimeChart() {
  const [period] = useUsagePeriod();
  const { data, error, isFetching, refetch } = useApiQuery(
    "get",
    "/usage/timeseries",
    { params: { query: period } },
    { placeholderData: keepPreviousData },
  );
  // Undefined until the chart's module has arrived.
  const Drawing = useLateModule(drawing)?.UsageChartDrawing;
  // The bars grow once; later changes of the chart are there at once.
  const [hasGrown, setHasGrown] = useState(false);

  // A failed refresh keeps the chart that is already there.
  if (error && !data) {
    return <ErrorState error={error} onRetry={() => void refetch()} isRetrying={isFetching} />;
  }
  if (!data) return <ChartSpinner />;
  // Undefined when no bucket has credits. This is checked before `Drawing`, so the message needn't
  // wait for the chart's code.
  const rows = usageSeries(data.data);
  if (!rows) {
    return <p className="text-center text-secondary-foreground text-sm">No usage in the selected period.</p>;
  }
  if (!Drawing) return <ChartSpinner />;
  return (
    <Drawing rows={rows} bucket={data.data.bucket} isGrowing={!hasGrown} onGrown={() => setHasGrown(true)} />
  );
}

function ChartSpinner() {
  return <Spinner size="md" className="self-center" />;
}
