/*
 * Shows the credits that an automation's runs used this month, with the organization's summary
 * below. Opening the popover enables two queries, one for the automation's usage and one for the
 * summary. UsageBody takes the usage query and a function that draws its data; the breakdown then
 * derives the segments, the label and the total from that data.
 */
import type { UsageBreakdown } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { countOf } from "@/client/core/format/words";
import { type CreditsSummary, useCreditsSummary } from "@/client/core/queries/credits-summary";
import { useLlmModelOptions } from "@/client/things/model/use-llm-model-options";
import { OrganizationUsage } from "./organization-usage";
import { UsageBody, usageName } from "./usage-body";
import { UsageDetails } from "./usage-details";
import { formatCredits } from "./usage-formats";
import { modelDisplayName } from "./usage-models";
import { UsagePopoverFrame, type UsagePopoverProps } from "./usage-popover-frame";
import { UsageSection } from "./usage-section";
import { usageSegments } from "./usage-segments";

interface AutomationUsagePopoverProps extends UsagePopoverProps {
  /** The id of the automation's definition. */
  readonly blueprintId: string;
}

/** Shows on what the runs of an automation spent credits this month. */
export function AutomationUsagePopover({ blueprintId, ...frame }: AutomationUsagePopoverProps) {
  // A closed popover holds this request back, as enabled follows frame.open.
  const usage = useApiQuery(
    "get",
    "/usage/by-blueprint/{blueprint_id}",
    { params: { path: { blueprint_id: blueprintId } } },
    { enabled: frame.open },
  );
  // Asked for here and not in the breakdown, which can't be drawn before there is usage data. Both
  // requests can so start on opening instead of one after the other.
  const summary = useCreditsSummary({ enabled: frame.open });
  return (
    <UsagePopoverFrame {...frame} name={usageName(usage)} side="bottom" className="w-80">
      <UsageBody
        usage={usage}
        failure="We could not read this automation's usage."
        analyticsCategory="agent-usage"
      >
        {({ data }) => <AutomationUsageBreakdown usage={data} summary={summary} />}
      </UsageBody>
    </UsagePopoverFrame>
  );
}

interface AutomationUsageBreakdownProps {
  readonly usage: UsageBreakdown;
  readonly summary: CreditsSummary;
}

function AutomationUsageBreakdown({ usage, summary }: AutomationUsageBreakdownProps) {
  const options = useLlmModelOptions();
  // The usage names models by their ids. The callback looks each one up in the options, so the
  // segments bear the names people know.
  const segments = usageSegments(usage, (model) => modelDisplayName(options, model));
  const modelCount = usage.models.length;
  // The leading space belongs to the text, as the label puts it right after "month". Without
  // models it is empty, and the label ends there instead of showing a zero in brackets.
  const models = modelCount > 0 ? ` (${countOf(modelCount, "model")})` : "";
  // The segments, not total_credits, decide between the chart and the sentence that says there is
  // none. The organization's part and the footer stand in both cases.
  return (
    <div className="flex flex-col gap-3">
      {segments.length > 0 ? (
        <UsageSection
          label={`This automation this month${models}`}
          detail={`${formatCredits(usage.total_credits)} credits`}
          barName="Automation credit usage by category"
          segments={segments}
        >
          <UsageDetails usage={usage} options={options} />
        </UsageSection>
      ) : (
        <p className="py-2 text-center text-secondary-foreground">No credited automation usage this month.</p>
      )}
      <OrganizationUsage summary={summary} />
      <footer className="text-muted-foreground text-xs">
        Credits reflect usage recorded to this automation's runs this month.
      </footer>
    </div>
  );
}
