import type { ReactNode } from "react";
import type { UsageBreakdown } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { pluralize } from "@/client/core/format/words";
import { useCreditsSummary } from "@/client/core/queries/credits-summary";
import { resolveModelOption } from "@/client/core/queries/model-options";
import { StackedBarChart } from "@/client/kit/drawing/stacked-bar-chart";
import type { StackedBarSegment } from "@/client/kit/drawing/stacked-bar-data";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";
import { useLlmModelOptions } from "@/client/settings/models/use-llm-model-options";
import { UsagePopoverFrame, type UsagePopoverProps } from "./usage-popover-frame";

const REST_COLOR = "color-mix(in oklab, var(--color-foreground) 12%, transparent)";

interface AutomationUsagePopoverProps extends UsagePopoverProps {
  /** Of the automation's definition. */
  readonly blueprintId: string;
}

/** What the credits of an automation's runs went to this month. */
export function AutomationUsagePopover({ blueprintId, ...frame }: AutomationUsagePopoverProps) {
  return (
    <UsagePopoverFrame {...frame} side="bottom" className="w-80">
      <AutomationUsage blueprintId={blueprintId} />
    </UsagePopoverFrame>
  );
}

function AutomationUsage({ blueprintId }: { readonly blueprintId: string }) {
  const { data, error, isFetching, refetch } = useApiQuery("get", "/usage/by-blueprint/{blueprint_id}", {
    params: { path: { blueprint_id: blueprintId } },
  });
  if (data) return <UsageSections usage={data.data} />;
  if (!error) {
    return (
      <TextShimmer duration={1} className="mt-2 text-sm">
        Loading usage
      </TextShimmer>
    );
  }
  return (
    <ErrorState
      error={error}
      title="Usage unavailable"
      subMessage="We could not read this automation's usage."
      onRetry={() => void refetch()}
      isRetrying={isFetching}
      analyticsCategory="agent-usage"
    />
  );
}

function UsageSections({ usage }: { readonly usage: UsageBreakdown }) {
  const segments = useSegments(usage);
  const { hasUsageData, totalUsed, totalGranted, creditBalance, pct } = useCreditsSummary();
  const modelCount = usage.models.length;
  const models = modelCount > 0 ? ` (${modelCount} ${pluralize("model", modelCount)})` : "";
  return (
    <div className="mt-2 flex flex-col gap-3 text-sm">
      {segments.length > 0 ? (
        <UsageSection
          label={`This automation this month${models}`}
          detail={`${formatCredits(usage.total_credits)} credits`}
          barName="Automation credit usage by category"
          segments={segments}
        />
      ) : (
        <p className="py-2 text-center text-secondary-foreground">No credited automation usage this month.</p>
      )}
      {hasUsageData && totalGranted > 0 && (
        <UsageSection
          label="Organization"
          detail={`${Math.round(pct)}% of ${formatCredits(totalGranted)}`}
          barName="Organization credit limit"
          segments={[
            { label: "Used", value: totalUsed, color: "var(--color-chart-1)" },
            { label: "Remaining", value: creditBalance, color: REST_COLOR },
          ]}
        />
      )}
      <p className="text-muted-foreground text-xs">
        Credits reflect usage recorded to this automation's runs this month.
      </p>
    </div>
  );
}

interface UsageSectionProps {
  readonly label: ReactNode;
  readonly detail: string;
  readonly barName: string;
  readonly segments: readonly StackedBarSegment[];
}

function UsageSection({ label, detail, barName, segments }: UsageSectionProps) {
  return (
    <section>
      <p className="flex justify-between gap-3 text-xs">
        <span className="text-secondary-foreground">{label}</span>
        <span className="shrink-0 tabular-nums">{detail}</span>
      </p>
      <StackedBarChart orientation="horizontal" segments={segments} aria-label={barName} />
    </section>
  );
}

function useSegments({ models: used, additional_usage }: UsageBreakdown): StackedBarSegment[] {
  const { models, model_replacements } = useLlmModelOptions();
  return [
    ...used.map(({ model, credits }) => ({
      label:
        resolveModelOption(models, model, model_replacements)?.label ?? model ?? "Unattributed LLM usage",
      value: Number(credits),
    })),
    ...additional_usage.map(({ label, credits }) => ({ label, value: Number(credits) })),
  ].filter(({ value }) => value > 0);
}

function formatCredits(credits: number | string): string {
  return Number(credits).toLocaleString("en", { maximumFractionDigits: 2 });
}
