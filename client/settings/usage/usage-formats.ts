import { DateTime } from "luxon";
import type { CreditBucket, UsageTimeseries } from "@/api/types";
import { pluralize } from "@/client/core/format/words";
import { formatChartTick } from "@/client/kit/drawing/stacked-bar-data";

export type UsageBucketSize = UsageTimeseries["bucket"];

const DAY_FORMAT = "LLL d";

// Made once: lists write thousands of amounts.
const WHOLE_AMOUNT = new Intl.NumberFormat(undefined, { maximumFractionDigits: 0 });

/** "1,630" */
export function formatCreditAmount(credits: number): string {
  // A fraction below zero would read "-0".
  return WHOLE_AMOUNT.format(Math.round(credits) || 0);
}

/** "1,630 credits" */
export function formatCredits(credits: number): string {
  return `${formatCreditAmount(credits)} ${pluralize("credit", Math.round(credits))}`;
}

/** For the chart's axis, which has no room for long numbers. */
export const formatCompactCredits = formatChartTick;

/** "34.6" */
export function formatShare(percent: number): string {
  return percent.toLocaleString(undefined, { minimumFractionDigits: 1, maximumFractionDigits: 1 });
}

/** What stands under a bar. */
export function bucketTickLabel(start: string, bucket: UsageBucketSize): string {
  return DateTime.fromISO(start).toFormat(bucket === "hour" ? "HH:00" : DAY_FORMAT);
}

export function bucketTooltipLabel(start: string, bucket: UsageBucketSize): string {
  const date = DateTime.fromISO(start);
  if (bucket === "hour") return date.toFormat(`${DAY_FORMAT}, HH:00`);
  if (bucket === "week") return `Week of ${date.toFormat(DAY_FORMAT)}`;
  return date.toFormat(`${DAY_FORMAT}, yyyy`);
}

export function formatExpiry(time: string): string {
  return DateTime.fromISO(time).toLocaleString(DateTime.DATE_MED);
}

/** "Dec 3 - Jan 1"; nothing for a period that nobody has chosen. */
export function formatUsagePeriodLabel(
  start: string | undefined,
  end: string | undefined,
): string | undefined {
  const from = start && DateTime.fromISO(start);
  const to = end && DateTime.fromISO(end);
  if (from && to) {
    const first = from.toFormat(DAY_FORMAT);
    return from.hasSame(to, "day") ? first : `${first} - ${to.toFormat(DAY_FORMAT)}`;
  }
  if (from) return `From ${from.toFormat(DAY_FORMAT)}`;
  if (to) return `Until ${to.toFormat(DAY_FORMAT)}`;
  return undefined;
}

const BUCKET_LABELS: Readonly<Record<CreditBucket["type"], string>> = {
  purchase: "Top-up credits",
  signup_bonus: "Signup bonus",
  monthly_topup: "Plan credits",
  reward: "Reward credits",
  bonus_grant: "Bonus credits",
  referral_payout: "Referral credits",
};

export function creditBucketLabel(type: CreditBucket["type"]): string {
  // The service may know more kinds of grants than this version of the client.
  return BUCKET_LABELS[type] ?? "Credits";
}
