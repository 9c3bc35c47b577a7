import type {
  MemberUsage,
  UsageBreakdown,
  UsageOthers,
  UsagePoint,
  UsageTimeseries,
  UserUsageBreakdown,
} from "@/api/types";
import { DAY_MS, HOUR_MS, MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { additionalUsage, isAdditional } from "../records/additional-usage";
import { automations } from "../records/automations";
import { creditAccountOf, creditBuckets } from "../records/credit-accounts";
import { people, userAnswer } from "../records/people";
import {
  exact,
  type Period,
  sumCredits,
  type UsageCategory,
  type UsageRecord,
  usageWithin,
} from "../records/usage";
import { checkIsAdmin } from "../rights/admins";
import { memberCanvasFor } from "../rights/canvases-and-folders";
import { operations } from "./operations";

const DEFAULT_DAYS = 30;
/** However long a period is asked for, the service reads no more than a year. */
const MAX_DAYS = 366;
/** A longer list of what a member's credits went into is summed up from here on. */
const LISTED_ENTRIES = 10;

/** The longest periods that are still told by the hour or by the day. */
const HOURS_UNTIL_MS = 2 * DAY_MS;
const DAYS_UNTIL_MS = 45 * DAY_MS;

const BUCKET_MS = { hour: HOUR_MS, day: DAY_MS, week: 7 * DAY_MS };
/** 1970 began on a Thursday, weeks begin on Monday. */
const FIRST_MONDAY_MS = 4 * DAY_MS;

/** The same plan gives new credits every month; all else comes once. */
const PLAN_GRANT = "monthly_topup";

export const usage = operations({
  getUsageSummary({ user, store }) {
    const account = creditAccountOf(store, user.organization_id);
    const buckets = creditBuckets(account);
    const planned = buckets.filter(({ type }) => type === PLAN_GRANT);
    const others = buckets.filter(({ type }) => type !== PLAN_GRANT);
    const granted = (list: typeof buckets) =>
      list.reduce((sum, { credits_granted }) => sum + Number(credits_granted), 0);
    return {
      data: {
        credit_balance: exactText(granted(buckets) - account.used),
        total_credits_used: exactText(account.used),
        monthly_credit_granted: granted(planned),
        bonus_credits_granted: granted(others),
        plan_credit_buckets: planned,
        bonus_credit_buckets: others,
      },
    };
  },

  getUsageTimeseries({ user, query, store, service }) {
    checkIsAdmin(user, "see the organization's usage");
    const period = periodOf(query, service);
    return { data: timeseries(usageWithin(store, user.organization_id, period), period, query) };
  },

  listMemberUsage({ user, query, store, service }) {
    checkIsAdmin(user, "see the organization's usage");
    const used = usageWithin(store, user.organization_id, periodOf(query, service));
    const byMember = groupBy(used, ({ user_id }) => user_id);
    return { data: { users: [...byMember].map(([id, records]) => memberUsage(service, id, records)) } };
  },

  getMemberUsageBreakdown({ user, path, query, store, service }) {
    checkIsAdmin(user, "see the organization's usage");
    const used = usageWithin(store, user.organization_id, periodOf(query, service));
    return {
      data: memberBreakdown(
        service,
        used.filter(({ user_id }) => user_id === path.user_id),
      ),
    };
  },

  getBlueprintUsage({ user, path, store, service }) {
    const automation = automations(store).get(path.blueprint_id);
    if (!automation) throw notFound("Automation");
    memberCanvasFor(store, user, automation.canvas_id, "viewer", "usage");
    const used = usageWithin(store, user.organization_id, currentMonth(service));
    return { data: usageBreakdown(used.filter(({ source_id }) => source_id === automation.id)) };
  },

  getCanvasUsage({ user, path, store, service }) {
    const canvas = memberCanvasFor(store, user, path.canvas_id, "viewer", "usage");
    const used = usageWithin(store, canvas.organization_id, currentMonth(service));
    return { data: usageBreakdown(used.filter(({ canvas_id }) => canvas_id === canvas.id)) };
  },
});

interface PeriodQuery {
  readonly period_start?: string;
  readonly period_end?: string;
}

/** The period that was asked for, as far as it has come; without one the last 30 days, today included. */
function periodOf({ period_start, period_end }: PeriodQuery, { clock }: ServiceContext): Period {
  const now = clock.now();
  const to = period_end ? Math.min(timeOf(period_end), now) : now;
  const from = period_start ? timeOf(period_start) : startOfDay(to) - (DEFAULT_DAYS - 1) * DAY_MS;
  return { from: Math.max(from, to - MAX_DAYS * DAY_MS), to };
}

function timeOf(text: string): number {
  const time = Date.parse(text);
  if (Number.isNaN(time)) throw new ServiceError(422, "This period can't be read");
  return time;
}

/** How far the clock that wrote a time is ahead of UTC's. */
function aheadOfUtc(text = ""): number {
  const [, sign, hours, minutes] = /([+-])(\d\d):(\d\d)$/.exec(text) ?? [];
  const ahead = Number(hours ?? 0) * HOUR_MS + Number(minutes ?? 0) * MINUTE_MS;
  return sign === "-" ? -ahead : ahead;
}

function currentMonth({ clock }: ServiceContext): Period {
  const now = new Date(clock.now());
  return { from: Date.UTC(now.getUTCFullYear(), now.getUTCMonth()), to: now.getTime() };
}

function startOfDay(time: number): number {
  return time - (time % DAY_MS);
}

/**
 * A point for every hour, day or week of the period, also for those in which nothing was used. Days begin where those
 * begin that were asked for. If the clocks were put back within the period, they begin with the later ones, and the
 * first day takes the hour before it: an hour earlier, all others would be called by the day before.
 */
function timeseries(used: readonly UsageRecord[], { from, to }: Period, asked: PeriodQuery): UsageTimeseries {
  const length = to - from;
  const bucket = length <= HOURS_UNTIL_MS ? "hour" : length <= DAYS_UNTIL_MS ? "day" : "week";
  const bucketMs = BUCKET_MS[bucket];
  const offset = bucket === "week" ? FIRST_MONDAY_MS : 0;
  const aheadAtStart = aheadOfUtc(asked.period_start);
  const ahead = Math.min(aheadAtStart, aheadOfUtc(asked.period_end));
  const first = from + aheadAtStart - ahead;
  const bucketOf = (time: number) => {
    const counted = Math.max(time, first);
    return counted - ((counted + ahead - offset) % bucketMs);
  };

  const byBucket = groupBy(used, ({ hour }) => bucketOf(Date.parse(hour)));
  const points: UsagePoint[] = [];
  for (let start = bucketOf(from); start <= to; start += bucketMs) {
    const credits = creditsByCategory(byBucket.get(start) ?? []);
    points.push({ bucket_start: new Date(start).toISOString(), ...credits });
  }
  return { bucket, points };
}

function memberUsage(service: ServiceContext, userId: string, records: readonly UsageRecord[]): MemberUsage {
  const person = people(service.store).get(userId);
  const { full_name, email, profile_picture_url } = person ? userAnswer(service, person) : {};
  return {
    user_id: userId,
    full_name,
    email,
    profile_picture_url,
    total_credits: exactText(sumCredits(records)),
    ...creditsByCategory(records),
  };
}

function creditsByCategory(records: readonly UsageRecord[]) {
  const sums = { agents: 0, chats: 0, coding: 0, audio: 0, video: 0 };
  for (const { category, credits } of records) sums[category] += credits;
  return {
    agents_credits: exact(sums.agents),
    chats_credits: exact(sums.chats),
    coding_credits: exact(sums.coding),
    audio_credits: exact(sums.audio),
    video_credits: exact(sums.video),
  };
}

function memberBreakdown({ store }: ServiceContext, records: readonly UsageRecord[]): UserUsageBreakdown {
  const agents = categoryBreakdown(records, "agents", ({ source_id, title, canvas_id, runs }) => {
    const automation = automations(store).get(source_id);
    return {
      blueprint_id: source_id,
      name: title,
      // The credits of a run are noted with the run's own canvas.
      canvas_id: automation?.canvas_id ?? canvas_id,
      run_count: runs,
      enabled: automation?.enabled ?? null,
    };
  });
  const coding = categoryBreakdown(records, "coding", ({ source_id, title }) => ({
    canvas_id: source_id,
    title,
  }));
  const chats = categoryBreakdown(records, "chats", chatEntry);
  const audio = categoryBreakdown(records, "audio", chatEntry);
  const video = categoryBreakdown(records, "video", chatEntry);
  return {
    agents_total: agents.total,
    agents: agents.entries,
    agents_others: agents.others,
    chats_total: chats.total,
    chats: chats.entries,
    chats_others: chats.others,
    coding_total: coding.total,
    coding: coding.entries,
    coding_others: coding.others,
    audio_total: audio.total,
    audio: audio.entries,
    audio_others: audio.others,
    video_total: video.total,
    video: video.entries,
    video_others: video.others,
  };
}

const chatEntry = ({ source_id, title, canvas_id }: UsageRecord) => ({
  chat_id: source_id,
  title,
  canvas_id,
});

/** What a category's credits went into, the dearest first. `describe` is given the sums under the latest title. */
function categoryBreakdown<Entry>(
  records: readonly UsageRecord[],
  category: UsageCategory,
  describe: (sums: UsageRecord) => Entry,
) {
  const ofCategory = records.filter((record) => record.category === category);
  const sums = [...groupBy(ofCategory, ({ source_id }) => source_id).values()]
    .flatMap((ofSource) => {
      const latest = ofSource.at(-1);
      const runs = ofSource.reduce((total, record) => total + record.runs, 0);
      return latest ? [{ ...latest, runs, credits: sumCredits(ofSource) }] : [];
    })
    .sort((a, b) => b.credits - a.credits);
  const left = sums.slice(LISTED_ENTRIES);
  const others: UsageOthers | null =
    left.length > 0 ? { total_credits: exact(sumCredits(left)), count: left.length } : null;
  return {
    total: exactText(sumCredits(ofCategory)),
    entries: sums
      .slice(0, LISTED_ENTRIES)
      .map((sum) => ({ ...describe(sum), total_credits: exact(sum.credits) })),
    others,
  };
}

function usageBreakdown(records: readonly UsageRecord[]): UsageBreakdown {
  const byModel = groupBy(
    records.filter(({ category }) => !isAdditional(category)),
    ({ model }) => model,
  );
  return {
    models: [...byModel].map(([model, used]) => ({ model, credits: exact(sumCredits(used)) })),
    additional_usage: additionalUsage(records),
    total_credits: exactText(sumCredits(records)),
  };
}

/** Totals can be larger than every reader's numbers are exact, and travel as text. */
function exactText(credits: number): string {
  return credits.toFixed(2);
}

function groupBy<Key>(records: readonly UsageRecord[], keyOf: (record: UsageRecord) => Key) {
  const groups = new Map<Key, UsageRecord[]>();
  for (const record of records) {
    const key = keyOf(record);
    const group = groups.get(key);
    if (group) group.push(record);
    else groups.set(key, [record]);
  }
  return groups;
}
