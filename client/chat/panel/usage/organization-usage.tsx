import type { CreditsSummary } from "@/client/core/queries/credits-summary";
import { formatCreditTotal, formatUsagePercent } from "./usage-formats";
import { UsageSection } from "./usage-section";
import { organizationCreditSegments } from "./usage-segments";

/** Shows the credits that the organisation has used and has left. Draws nothing where that isn't known. */
export function OrganizationUsage({ summary }: { readonly summary: CreditsSummary }) {
  const segments = organizationCreditSegments(summary);
  if (segments.length === 0) return null;
  return (
    <UsageSection
      label="Organization"
      detail={`${formatUsagePercent(summary.pct)} of ${formatCreditTotal(summary.totalGranted)}`}
      barName="Organization credit limit"
      segments={segments}
    />
  );
}
