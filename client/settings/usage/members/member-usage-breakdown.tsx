/*
 * Loads what one member's credits went into during the chosen period and shows a group for each
 * category, with a spinner until the answer is there.
 */
import { useApiQuery } from "@/client/core/api/queries";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { categoryBreakdowns } from "@/client/settings/usage/usage-data";
import { useUsagePeriod } from "@/client/settings/usage/use-usage-period";
import { CategoryBreakdownGroup } from "./category-breakdown-group";

interface MemberUsageBreakdownProps {
  readonly userId: string;
  readonly membersTotal: number;
}

/** What a member's credits went into, by category. */
export function MemberUsageBreakdown({ userId, membersTotal }: MemberUsageBreakdownProps) {
  const [period] = useUsagePeriod();
  // The request starts when this component is first drawn, so a caller that draws it only for an
  // open row loads nothing for closed ones.
  const { data, error, isFetching, refetch } = useApiQuery("get", "/usage/by-user/{user_id}/breakdown", {
    params: { path: { user_id: userId }, query: period },
  });
  // Comes before the data is looked at, so an error replaces even a breakdown that was already
  // shown.
  if (error) return <ErrorState error={error} onRetry={() => void refetch()} isRetrying={isFetching} />;
  return (
    <div className="mt-2 ml-5 flex flex-col gap-3">
      {data ? (
        categoryBreakdowns(data.data).map((breakdown) => (
          <CategoryBreakdownGroup
            key={breakdown.category.key}
            breakdown={breakdown}
            membersTotal={membersTotal}
          />
        ))
      ) : (
        <Spinner />
      )}
    </div>
  );
}
