/*
 * Turns the answer of the usage summary into plain numbers, and derives the share used from
 * monthly and bonus credits together.
 */
import { useApiQuery } from "@/client/core/api/queries";

interface CreditsSummaryOptions {
  readonly enabled?: boolean;
}

export type CreditsSummary = ReturnType<typeof useCreditsSummary>;

/** What the organisation has used and has left. All amounts are 0 until that is known. */
export function useCreditsSummary({ enabled = true }: CreditsSummaryOptions = {}) {
  const { data, isSuccess, isLoading, refetch } = useApiQuery("get", "/usage/summary", {}, { enabled });
  const summary = data?.data;
  const totalUsed = Number(summary?.total_credits_used ?? 0);
  const totalGranted =
    Number(summary?.monthly_credit_granted ?? 0) + Number(summary?.bonus_credits_granted ?? 0);
  // With 50 used of 150 monthly and 50 bonus credits, pct is 25. It passes 100 when more was used
  // than granted.
  return {
    creditBalance: Number(summary?.credit_balance ?? 0),
    totalUsed,
    totalGranted,
    /** In percent. */
    pct: totalGranted === 0 ? 0 : (totalUsed / totalGranted) * 100,
    hasUsageData: isSuccess && summary !== undefined,
    isLoading,
    refetch,
  };
}
