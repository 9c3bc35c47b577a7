/*
 * Fills the store with credit grants for two organizations and ninety days of usage for one of
 * them. Automations, coding runs and talks become a single list of sources, the first two leaving
 * canvases behind as well, and each source then brings at most one usage record a day. Amounts
 * grow towards today and vary by a fixed formula instead of chance, so the same clock gives the
 * same figures. It all happens in one transaction.
 */
import { DAY_MS, HOUR_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { automations } from "../records/automations";
import { creditAccountOf, creditAccounts } from "../records/credit-accounts";
import { recordUsage, type UsageCategory } from "../records/usage";
import type { Store } from "../store/store";
import { canvasId, sowCanvas } from "./canvas-seed";
import { HALDEN } from "./halden";
import { LAUNCH_PLAN, PRICING_QUESTIONS, WEEKLY_SYNC } from "./library";
import { NORTHWIND } from "./northwind";

/**
 * Today counts as one of them, so ages run from 89 down to 0.
 */
const DAYS = 90;

/** Handle, title, creator, credits of a run, whether it's on. They run every day, the others on working days. */
const AUTOMATIONS: [string, string, string, number, boolean][] = [
  ["syncerrors", "Sync errors of the night", "user_priya", 22, true],
  ["crashreports", "Sort new crash reports", "user_jonas", 12, true],
  ["inboxdigest", "Digest of the support inbox", "user_rafael", 16, true],
  ["boardnumbers", "Numbers for the board", "user_ingrid", 9, true],
  ["oldbranches", "List branches nobody needs", "user_mateo", 4, false],
];

/**
 * Handle, title, person, credits of a working day. The place in the list sets the hour, from 8 to
 * 11 UTC.
 */
const CODING_RUNS: [string, string, string, number][] = [
  ["retryuploads", "Retry uploads that were cut off", "user_priya", 46],
  ["fasterimport", "Read the old format faster", "user_jonas", 38],
  ["searchranking", "Rank titles above texts", "user_emma", 24],
  ["mobilelogin", "Keep people signed in on phones", "user_oskar", 14],
];

/** Category, id, title, person, credits a day, canvas. */
const TALKS: [UsageCategory, string, string | null, string, number, string?][] = [
  ["chats", "chat_used_launch", "Does the date hold?", "user_ana", 26, LAUNCH_PLAN],
  ["chats", "chat_used_pricing", "What customers say", "user_ana", 14, PRICING_QUESTIONS],
  ["chats", "chat_used_conflicts", "Why two edits disagree", "user_priya", 24],
  ["chats", "chat_used_tables", "Tables on small screens", "user_jonas", 22],
  ["chats", "chat_used_interviews", "What ten interviews have in common", "user_leila", 36],
  ["chats", "chat_used_texts", "Shorter texts for the start page", "user_olivia", 25],
  ["chats", "chat_used_contracts", "Compare two contracts", "user_nadia", 21],
  ["chats", "chat_used_forecast", "Forecast for the quarter", "user_noah", 18],
  ["chats", "chat_used_untitled", null, "user_daniel", 9],
  ["audio", "chat_used_sync", "Weekly sync", "user_freya", 19, WEEKLY_SYNC],
  ["audio", "chat_used_talks", "Recorded interviews", "user_leila", 17],
  ["audio", "chat_used_dictation", "Dictated notes", "user_ana", 11],
  ["video", "chat_used_teaser", "Teaser for the beta", "user_chloe", 12],
  ["video", "chat_used_tour", "A tour of the launch plan", "user_ana", 6, LAUNCH_PLAN],
];

/** Three months in which a company of forty used its assistant a little more every week. */
export function seedUsage({ store, clock }: ServiceContext): void {
  const now = clock.now();
  // Midnight UTC on the first of a later month. Date.UTC carries months past December into the
  // next year: in December, inMonths(1) asks for month 12 and gets 1 January.
  const inMonths = (months: number) => {
    const today = new Date(now);
    return new Date(Date.UTC(today.getUTCFullYear(), today.getUTCMonth() + months)).toISOString();
  };
  store.transaction(() => {
    for (const id of [NORTHWIND, HALDEN]) {
      // The spread keeps whatever else the account holds; only its grants are replaced.
      creditAccounts(store).put({
        ...creditAccountOf(store, id),
        grants: [
          { type: "monthly_topup", credits: 30_000, expires_at: inMonths(1) },
          { type: "signup_bonus", credits: 2_000, expires_at: inMonths(3) },
          { type: "purchase", credits: 20_000, expires_at: inMonths(12) },
        ],
      });
    }
    // The position in this joined list feeds variation(), so a source added in the middle changes
    // the amounts of all that follow it.
    const sources = [...sowAutomations(store), ...sowCodingRuns(store), ...talks()];
    // Days are cut at midnight UTC, which the hours and the weekday check below rely on too.
    const today = now - (now % DAY_MS);
    for (let age = DAYS - 1; age >= 0; age--) {
      for (const [index, source] of sources.entries()) {
        const { credits, hour, isDaily, ...used } = source;
        const at = today - age * DAY_MS + hour * HOUR_MS;
        const isWeekend = [0, 6].includes(new Date(at).getUTCDay());
        // Hours of today that are still to come are left out, so nothing is recorded in the
        // future. Weekends keep only the daily sources.
        if (at > now || (isWeekend && !isDaily)) continue;
        // Grows evenly from about 0.51 at age 89 to 1 today.
        const growth = 1 - age / (2 * DAYS);
        // Rounded to hundredths. For the first automation at age 10 that is 22 × 0.944 × 0.9, or
        // 18.7 credits.
        const spent = Math.round(credits * growth * variation(age, index) * 100) / 100;
        if (spent > 0) recordUsage(store, { ...used, at, credits: spent });
      }
    }
  });
}

/** Between 0 and 1.6, the same for every data folder; nothing at all on a few days. */
function variation(age: number, index: number): number {
  // Modulo 100 this moves on by 3 for each day and by 19 for each source, so neighbouring sources
  // rest on different days. A chance of 30 gives 0.9; one below 12 gives a day without any record.
  const chance = ((age * 37 + index * 101) * 7919) % 100;
  return chance < 12 ? 0 : 0.6 + chance / 100;
}

const shared = { organization_id: NORTHWIND, model: "korvel-balanced" };

function sowAutomations(store: Store) {
  return AUTOMATIONS.map(([handle, title, user_id, credits, enabled], index) => {
    const canvas_id = canvasId(handle);
    const source_id = `blueprint_${handle}`;
    sowOwnCanvas(store, { id: canvas_id, title, creator_id: user_id, type: "agent" });
    // Whether it is on matters only here: the usage of a switched-off automation is sown like that
    // of the others. The id equals the source_id in the usage records, which ties the two
    // together.
    automations(store).put({ id: source_id, canvas_id, enabled });
    return {
      ...shared,
      ...({ category: "agents", source_id, canvas_id, title, user_id, credits } as const),
      hour: index,
      isDaily: true,
    };
  });
}

function sowCodingRuns(store: Store) {
  // Unlike an automation, a coding run has no record of its own here, so its canvas serves as the
  // source as well.
  return CODING_RUNS.map(([handle, title, user_id, credits], index) => {
    const canvas_id = canvasId(handle);
    sowOwnCanvas(store, { id: canvas_id, title, creator_id: user_id, type: "korvel_coding_agent_run" });
    return {
      ...shared,
      ...({ category: "coding", source_id: canvas_id, canvas_id, title, user_id, credits } as const),
      hour: 8 + index,
      isDaily: false,
    };
  });
}

function talks() {
  // A talk without a canvas gets null. Hours run from 7 to 16 and start again at 7 with the
  // eleventh talk.
  return TALKS.map(([category, source_id, title, user_id, credits, canvas_id = null], index) => ({
    ...shared,
    ...{ category, source_id, canvas_id, title, user_id, credits },
    hour: 7 + (index % 10),
    isDaily: false,
  }));
}

function sowOwnCanvas(store: Store, canvas: Omit<Parameters<typeof sowCanvas>[1], "content" | "updated_at">) {
  sowCanvas(store, { ...canvas, content: "", updated_at: "2026-12-11T09:00:00.000Z" });
}
