/*
 * Tests the reports on credits: usage over time, by member and by chat, the balance of an
 * organization, and the admin's switch for automations. The service runs on a clock fixed at one
 * moment, so periods and the number of bars can be written down as plain figures. Amounts arrive
 * partly as numbers and partly as strings, which the helper sum adds up alike.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { createClock } from "@/shared/clock";
import { creditAccounts } from "../records/credit-accounts";
import { recordUsage } from "../records/usage";
import { OPENING_DAY_CHAT } from "../seeds/opening-day/opening-day";
import { startTestService, type TestService } from "../testing";

/**
 * A Wednesday at half past two in the afternoon, UTC. The expected counts below depend on it.
 */
const NOW = "2026-11-18T14:30:00.000Z";

let service: TestService;
beforeAll(async () => {
  service = await startTestService({ clock: createClock(() => Date.parse(NOW)) });
});
afterAll(() => service.stop());

test("points cover the whole period by hour, day or week, and sum up to what the members used", async () => {
  const ana = service.as("user_ana");
  // Each case holds the query, the bucket size, the number of points and the start of the first.
  // Without a period it is 30 days, from 20 October to 18 November. From midnight to 14:30 makes
  // 15 hours, the last one begun. Weeks start on Monday, so 21 August falls into the week of the
  // 17th, and 14 weeks reach the current one. The Berlin period lasts 97 hours, yet has four bars,
  // the first starting 96 hours before its end.
  const cases = [
    [{}, "day", 30, "2026-10-20T00:00:00.000Z"],
    [{ period_start: "2026-11-18T00:00:00.000Z" }, "hour", 15, "2026-11-18T00:00:00.000Z"],
    [
      { period_start: "2026-08-21T00:00:00.000+02:00", period_end: NOW },
      "week",
      14,
      "2026-08-17T00:00:00.000Z",
    ],
    // Four days in New York, in Kolkata, and in Berlin while the clocks are put back.
    [
      { period_start: "2026-11-09T00:00:00.000-05:00", period_end: "2026-11-12T23:59:59.999-05:00" },
      "day",
      4,
      "2026-11-09T05:00:00.000Z",
    ],
    [
      { period_start: "2026-11-09T00:00:00.000+05:30", period_end: "2026-11-12T23:59:59.999+05:30" },
      "day",
      4,
      "2026-11-08T18:30:00.000Z",
    ],
    [
      { period_start: "2026-10-23T00:00:00.000+02:00", period_end: "2026-10-26T23:59:59.999+01:00" },
      "day",
      4,
      "2026-10-22T23:00:00.000Z",
    ],
    // The evening that is still to come has no bars yet.
    [
      { period_start: "2026-11-18T00:00:00.000Z", period_end: "2026-11-18T23:59:59.999Z" },
      "hour",
      15,
      "2026-11-18T00:00:00.000Z",
    ],
  ] as const;
  for (const [query, bucket, length, first] of cases) {
    const series = (await ana.GET("/usage/timeseries", { params: { query } })).data?.data;
    expect(series).toMatchObject({ bucket, points: { length, 0: { bucket_start: first } } });
    const members = (await ana.GET("/usage/by-user", { params: { query } })).data?.data.users ?? [];
    // Takes the start off each point and adds up the rest, so every kind of credit counts without
    // being named here.
    const ofPoints = (series?.points ?? []).map(({ bucket_start: _, ...credits }) =>
      sum(Object.values(credits)),
    );
    // Two empty reports would agree as well, so there has to be some usage first.
    expect(sum(ofPoints)).toBeGreaterThan(0);
    // One decimal place is compared, which leaves room for amounts that were rounded separately.
    expect(sum(ofPoints)).toBeCloseTo(sum(members.map(({ total_credits }) => total_credits)), 1);
  }
});

test("what is used is taken from the credits that expire first", async () => {
  const { store } = service;
  const grant = (type: "purchase" | "monthly_topup", credits: number, month: string) =>
    ({ type, credits, expires_at: `2027-${month}-01T00:00:00.000Z` }) as const;
  // The purchase stands first but expires in June, the top-up in January. Spending in the order of
  // the list would give other remainders.
  creditAccounts(store).put({
    id: "org_halden",
    used: 0,
    grants: [grant("purchase", 50, "06"), grant("monthly_topup", 100, "01")],
  });
  const person = store.collection<{ id: string; organization_id: string }>("people").list();
  // Whichever member of the organization comes first will do, since the credits belong to the
  // organization.
  const member = person.find(({ organization_id }) => organization_id === "org_halden")?.id ?? "";
  const talk = { category: "chats", source_id: "chat_1", canvas_id: null, title: null, model: null } as const;
  // Together 110.75. The top-up of 100 expires first and is used up, and the other 10.75 come from
  // the purchase, which keeps 50 - 10.75 = 39.25. The second amount is the one that runs across
  // both grants.
  for (const credits of [90.25, 20.5]) {
    recordUsage(store, {
      ...talk,
      organization_id: "org_halden",
      user_id: member,
      at: Date.parse(NOW),
      credits,
    });
  }
  const { data } = await service.as(member).GET("/usage/summary");
  expect(data?.data).toMatchObject({
    credit_balance: "39.25",
    total_credits_used: "110.75",
    plan_credit_buckets: [{ credits_remaining: 0 }],
    bonus_credit_buckets: [{ credits_remaining: 39.25 }],
  });
});

test("an admin finds a member's automation and turns it off, others may do neither", async () => {
  const ana = service.as("user_ana");
  const ofPriya = { params: { path: { user_id: "user_priya" } } };
  // Read as Ana at each call, so the state is seen from outside after every attempt.
  const automation = async () =>
    (await ana.GET("/usage/by-user/{user_id}/breakdown", ofPriya)).data?.data.agents[0];
  const found = await automation();
  expect(found).toMatchObject({ name: "Sync errors of the night", enabled: true });

  const turnOff = {
    params: { path: { canvas_id: found?.canvas_id ?? "" } },
    body: { enabled: false, reason: "Too dear" },
  };
  const priya = service.as("user_priya");
  expect((await priya.POST("/canvas/{canvas_id}/admin_update", turnOff)).error?.status_code).toBe(403);
  // Priya asks about herself here and is refused too: the breakdown is for admins, even where it
  // concerns one's own usage.
  expect((await priya.GET("/usage/by-user/{user_id}/breakdown", ofPriya)).error?.status_code).toBe(403);
  const stranger = service.as("user_halden_1");
  // For somebody of another organization any error will do, so the status is left open.
  expect((await stranger.POST("/canvas/{canvas_id}/admin_update", turnOff)).error).toBeDefined();
  // Neither refused attempt may have switched it off on the way.
  expect(await automation()).toMatchObject({ enabled: true });

  expect((await ana.POST("/canvas/{canvas_id}/admin_update", turnOff)).error).toBeUndefined();
  expect(await automation()).toMatchObject({ enabled: false });
});

test("a chat's credits are told by model with its subagents, and beside them sound and video", async () => {
  const path = { chat_id: OPENING_DAY_CHAT };
  const { data } = await service.as("user_ben").GET("/chats/{chat_id}/usage", { params: { path } });
  // The defaults turn a failed request into empty lists, so the comparison below fails with a
  // readable difference.
  const { models = [], additional_usage = [], total_credits = 0 } = data?.data.session ?? {};
  // Order and length count here: the main chat's model comes first, then the one that its subagent
  // used.
  expect(models).toMatchObject([
    { model: "korvel-balanced", executions: [{ is_main_chat: true }] },
    { model: "korvel-swift", executions: [{ is_main_chat: false, title: "hall_research" }] },
  ]);
  expect(additional_usage).toMatchObject([
    { type: "audio", credits: 1.25 },
    { type: "video_gen", credits: 6 },
  ]);
  // The total must include sound and video as well as the models.
  expect(total_credits).toBeCloseTo(sum([...models, ...additional_usage].map(({ credits }) => credits)));
});

/**
 * Strings are converted because some amounts come as decimal text. A missing amount counts as 0,
 * as it would otherwise turn the whole total into NaN. Without any amounts the sum is 0.
 */
function sum(credits: Iterable<number | string | undefined>): number {
  let total = 0;
  for (const amount of credits) total += Number(amount ?? 0);
  return total;
}
