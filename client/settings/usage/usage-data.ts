/*
 * Turns the service's usage answers into the shapes that the page draws. Every amount passes
 * through `creditsOf`, so the rest of the code calculates with plain numbers, and `shareOf` gives
 * percentages without dividing by zero. The chart gets rows by bucket, the member list gets sorted
 * totals, and an opened member gets a breakdown by category. `usageCategories` sets the order of
 * categories, and its keys form the names of the fields that are read.
 */
import type {
  MemberUsage,
  UsageOthers,
  UsageSummary,
  UsageTimeseries,
  UserUsageBreakdown,
} from "@/api/types";
import { type UsageCategory, type UsageCategoryKey, usageCategories } from "./usage-categories";

type CreditAmount = number | string | null | undefined;

/** Amounts come as numbers or as texts, and not at all for nothing. */
export function creditsOf(amount: CreditAmount): number {
  // "12.5" becomes 12.5, while null, undefined and text that is no number become 0. The second
  // fallback is for NaN, which would spoil every sum it enters.
  return Number(amount ?? 0) || 0;
}

/** The part in percent; 0 of nothing. */
export function shareOf(part: number, whole: number): number {
  return whole > 0 ? (part / whole) * 100 : 0;
}

export interface CreditBalance {
  readonly balance: number;
  readonly used: number;
  /**
   * With 550 used and a balance of -50, 500 were granted and the share is 110.
   */
  readonly granted: number;
  /** In percent; above 100 when more was used than granted. */
  readonly share: number;
  readonly level: "critical" | "high" | "normal";
}

const CRITICAL_SHARE = 90;
const HIGH_SHARE = 75;

export function creditBalance(summary: UsageSummary): CreditBalance {
  const balance = creditsOf(summary.credit_balance);
  const used = creditsOf(summary.total_credits_used);
  // Derived, not read from the answer: 800 used and 200 left make 1000 granted, a share of 80 and
  // the level "high". Both limits belong to the higher level, so exactly 90 is "critical".
  const granted = used + balance;
  const share = shareOf(used, granted);
  const level = share >= CRITICAL_SHARE ? "critical" : share >= HIGH_SHARE ? "high" : "normal";
  return { balance, used, granted, share, level };
}

export type UsageRow = { readonly bucket_start: string } & Readonly<
  Record<UsageCategory["creditsKey"], number>
>;

/** What the chart draws; nothing when no credits were used. */
export function usageSeries({ points }: UsageTimeseries): UsageRow[] | undefined {
  const rows = points.map((point) => ({
    bucket_start: point.bucket_start,
    agents_credits: creditsOf(point.agents_credits),
    chats_credits: creditsOf(point.chats_credits),
    coding_credits: creditsOf(point.coding_credits),
    audio_credits: creditsOf(point.audio_credits),
    video_credits: creditsOf(point.video_credits),
  }));
  // A single bucket above zero keeps all rows, including the empty ones, so the time axis has no
  // gaps where the service sent points.
  return rows.some((row) => totalOf(row) > 0) ? rows : undefined;
}

/** Of a bucket or a member, over all categories. */
export function totalOf(credits: Readonly<Record<UsageCategory["creditsKey"], number>>): number {
  return usageCategories.reduce((total, { creditsKey }) => total + credits[creditsKey], 0);
}

export interface MemberCredits {
  readonly userId: string;
  /**
   * Undefined for an empty text too, so that a fallback with `??` works.
   */
  readonly fullName: string | undefined;
  readonly email: string | undefined;
  readonly pictureUrl: string | undefined;
  readonly total: number;
  readonly byCategory: Readonly<Record<UsageCategoryKey, number>>;
}

export interface UsageByMember {
  /** Who used most comes first. */
  readonly members: readonly MemberCredits[];
  /** All bars of members, categories and single causes are parts of this one total. */
  readonly total: number;
}

export function usageByMember(users: readonly MemberUsage[]): UsageByMember {
  const members = users.map((user) => ({
    userId: user.user_id,
    fullName: user.full_name || undefined,
    email: user.email || undefined,
    pictureUrl: user.profile_picture_url || undefined,
    total: creditsOf(user.total_credits),
    byCategory: {
      agents: creditsOf(user.agents_credits),
      chats: creditsOf(user.chats_credits),
      coding: creditsOf(user.coding_credits),
      audio: creditsOf(user.audio_credits),
      video: creditsOf(user.video_credits),
    },
  }));
  // Sorting in place is harmless here, as `map` has just made the array and the answer keeps its
  // order. The total adds up the members' own totals, not their categories.
  return {
    members: members.sort((a, b) => b.total - a.total),
    total: members.reduce((sum, { total }) => sum + total, 0),
  };
}

/** One automation, chat or coding run. */
export interface UsageBreakdownItem {
  /**
   * The id of the blueprint for an automation, of the canvas for a coding run, of the chat for the
   * rest.
   */
  readonly key: string;
  readonly name: string;
  readonly credits: number;
  readonly canvasId: string | null;
  readonly blueprintId: string | null;
  readonly runCount: number | null;
  /**
   * Null for whatever isn't an automation, and for an automation whose state the answer doesn't
   * tell.
   */
  readonly enabled: boolean | null;
}

export interface CategoryBreakdown {
  readonly category: UsageCategory;
  readonly total: number;
  readonly items: readonly UsageBreakdownItem[];
  /** Of what the service leaves out of the list. */
  readonly othersCredits: number;
  readonly othersCount: number;
}

/** What a member's credits went into, without the categories that cost nothing. */
export function categoryBreakdowns(answer: UserUsageBreakdown): CategoryBreakdown[] {
  // Fresh arrays, which may be sorted in place below.
  const items = itemsByCategory(answer);
  return usageCategories
    .map((category) => {
      // The key "chats" reads `chats_others` here and `chats_total` below. That total is the
      // service's own figure and isn't summed from the listed items.
      const others: UsageOthers | null | undefined = answer[`${category.key}_others`];
      return {
        category,
        total: creditsOf(answer[`${category.key}_total`]),
        items: items[category.key].sort((a, b) => b.credits - a.credits),
        othersCredits: creditsOf(others?.total_credits),
        othersCount: others?.count ?? 0,
      };
    })
    .filter(({ total }) => total > 0);
}

/**
 * Spread into chats and coding runs, which have none of these values.
 */
const NO_AUTOMATION = { blueprintId: null, runCount: null, enabled: null };

function itemsByCategory(answer: UserUsageBreakdown): Record<UsageCategoryKey, UsageBreakdownItem[]> {
  // The default covers a list that is missing from the answer. Chats, audio and video have entries
  // of the same form and share this function.
  const chatItems = (entries: UserUsageBreakdown["chats"] = []) =>
    entries.map((entry) => ({
      ...NO_AUTOMATION,
      key: entry.chat_id,
      name: entry.title || "Untitled chat",
      credits: creditsOf(entry.total_credits),
      canvasId: entry.canvas_id ?? null,
    }));
  return {
    agents: answer.agents.map((entry) => ({
      key: entry.blueprint_id,
      name: entry.name || "Unnamed automation",
      credits: creditsOf(entry.total_credits),
      canvasId: entry.canvas_id ?? null,
      blueprintId: entry.blueprint_id,
      runCount: entry.run_count,
      enabled: entry.enabled ?? null,
    })),
    chats: chatItems(answer.chats),
    coding: answer.coding.map((entry) => ({
      ...NO_AUTOMATION,
      key: entry.canvas_id,
      name: entry.title || "Untitled run",
      credits: creditsOf(entry.total_credits),
      canvasId: entry.canvas_id,
    })),
    audio: chatItems(answer.audio),
    video: chatItems(answer.video),
  };
}

/** The canvas of an automation that runs and can be stopped. */
export function runningAutomationOf({ blueprintId, canvasId, enabled }: UsageBreakdownItem): string | null {
  // Null as well when the automation is turned off, when its state is unknown or when it has no
  // canvas. Chats and coding runs fail at `blueprintId`, even though they may have a canvas.
  return blueprintId && enabled ? canvasId : null;
}
