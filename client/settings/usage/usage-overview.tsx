/*
 * Puts the usage page together: the credit balance, the chart with its date filter, and the
 * members' usage. The parts pass each other nothing; the filter reaches the chart and the member
 * list through `useUsagePeriod`. Each part loads its own data, so one can fail and be retried
 * while the others stay.
 */
import { useApiQuery } from "@/client/core/api/queries";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { CreditBalancePanel } from "./credit-balance-panel";
import { MemberUsageSection } from "./members/member-usage-section";
import { UsageDateFilter } from "./usage-date-filter";
import { UsageFetchingIndicator } from "./usage-fetching-indicator";
import { UsageOverTimeChart } from "./usage-over-time-chart";

export function UsageOverview() {
  return (
    <>
      <SettingsSectionContent className="min-h-36 justify-center py-4">
        <CreditBalance />
      </SettingsSectionContent>
      <div className="mt-4 flex w-full items-center gap-2">
        <div className="min-w-0 flex-1">
          <SettingsSectionTitle title="Usage over time" />
        </div>
        <UsageFetchingIndicator />
        <UsageDateFilter />
      </div>
      <SettingsSectionContent className="min-h-72 justify-center py-4">
        <UsageOverTimeChart />
      </SettingsSectionContent>
      <MemberUsageSection />
    </>
  );
}

function CreditBalance() {
  // Asked without a period, so the date filter doesn't change the balance.
  const { data, error, isFetching, refetch } = useApiQuery("get", "/usage/summary");
  // Data goes before the error: a balance once loaded stays visible when reading it again fails.
  if (data) return <CreditBalancePanel summary={data.data} />;
  if (error) return <ErrorState error={error} onRetry={() => void refetch()} isRetrying={isFetching} />;
  return <Spinner size="md" className="self-center" />;
}
