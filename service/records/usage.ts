import { DAY_MS, HOUR_MS } from "@/shared/durations";
import { recordGroups } from "../store/record-groups";
import type { Store, StoredRecord } from "../store/store";
import { creditAccountOf, creditAccounts } from "./credit-accounts";

const USAGE_CATEGORIES = ["agents", "chats", "coding", "audio", "video"] as const;
export type UsageCategory = (typeof USAGE_CATEGORIES)[number];

/** The credits that one thing used for one person within an hour. */
export interface UsageRecord extends StoredRecord {
  /** The organisation and the day, such as "org_northwind/2026-12-03": what is read at once. */
  readonly day: string;
  /** The start of the hour. */
  readonly hour: string;
  readonly user_id: string;
  readonly category: UsageCategory;
  /** The automation's definition, the chat, or the canvas of a coding run. */
  readonly source_id: string;
  readonly canvas_id: string | null;
  readonly title: string | null;
  readonly model: string | null;
  readonly credits: number;
  /** How often it ran in that hour. */
  readonly runs: number;
}

export interface Period {
  /** Milliseconds since 1970; the end belongs to the period. */
  readonly from: number;
  readonly to: number;
}

export type Usage = Omit<UsageRecord, "id" | "day" | "hour" | "runs"> & {
  readonly organization_id: string;
  /** Milliseconds since 1970. */
  readonly at: number;
  /** More of something that was counted when it began. */
  readonly isCounted?: boolean;
};

const usage = recordGroups<UsageRecord>("usage", "day");

/** Notes what something has cost and takes it from the organisation's credits. */
export function recordUsage(store: Store, { organization_id, at, isCounted = false, ...used }: Usage): void {
  const hour = new Date(at - (at % HOUR_MS)).toISOString();
  const day = dayKey(organization_id, at);
  const id = `usage_${hour}_${used.user_id}_${used.category}_${used.source_id}_${used.canvas_id}`;
  store.transaction(() => {
    const known = usage(store)
      .list(day)
      .find((record) => record.id === id);
    const credits = (known?.credits ?? 0) + used.credits;
    usage(store).put({ ...used, id, day, hour, credits, runs: (known?.runs ?? 0) + (isCounted ? 0 : 1) });
    const account = creditAccountOf(store, organization_id);
    creditAccounts(store).put({ ...account, used: account.used + used.credits });
  });
}

/** What an organisation used within a period, oldest day first. Whole hours count by their start. */
export function usageWithin(store: Store, organizationId: string, { from, to }: Period): UsageRecord[] {
  const firstHour = new Date(from).toISOString();
  const lastHour = new Date(to).toISOString();
  const found: UsageRecord[] = [];
  for (let day = from - (from % DAY_MS); day <= to; day += DAY_MS) {
    for (const record of usage(store).list(dayKey(organizationId, day))) {
      if (record.hour >= firstHour && record.hour <= lastHour) found.push(record);
    }
  }
  return found;
}

function dayKey(organizationId: string, at: number): string {
  return `${organizationId}/${new Date(at).toISOString().slice(0, "2026-12-03".length)}`;
}

export function sumCredits(records: Iterable<Pick<UsageRecord, "credits">>): number {
  let sum = 0;
  for (const { credits } of records) sum += credits;
  return sum;
}

/** Sums of fractions are a little off: credits have two decimals. */
export function exact(credits: number): number {
  return Math.round(credits * 100) / 100;
}
