/*
 * These tests run one real test service and check what starts an automation without anybody
 * pressing a button: schedules, webhooks, channel messages and mail. Each test makes its
 * automation over the API as Ben, then triggers it by moving the clock, sending a request or
 * calling a receiver, and reads the outcome from the store. The tests share the service, its
 * records and the clock, so a test that disables an account has to enable it again, and time
 * carries over from one test to the next.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { BlueprintUpdate, PromptBlueprint } from "@/api/types";
import { createClock } from "@/shared/clock";
import { MINUTE_MS } from "@/shared/durations";
import { automationRuns, runStatus } from "../records/automation-runs";
import { automations } from "../records/automations";
import { canvases } from "../records/canvases";
import { channels } from "../records/channels";
import { notifications } from "../records/notifications";
import { type Person, people } from "../records/people";
import { startTestService, type TestService } from "../testing";
import { receiveChannelMessage, receiveMail } from "./incoming";

let service: TestService;
/**
 * The service's clock reads this variable at every call, so assigning to it moves the service's
 * time at once. Between assignments time stands still.
 */
let now = Date.parse("2027-01-04T07:00:00Z");

beforeAll(async () => {
  service = await startTestService({ clock: createClock(() => now) });
});
afterAll(() => service.stop());

/** An automation of Ben's that is on, unless the changes say something else. */
async function addAutomation(changes: Omit<BlueprintUpdate, "type">): Promise<PromptBlueprint> {
  const ben = service.as("user_ben");
  const created = await ben.POST("/blueprints", {
    body: { type: "agent", name: "By itself", triggers: [], prompt: "Say hello", enabled: false },
  });
  const blueprint_id = created.data?.data.canvas_id ?? "";
  // The changes are spread last, so `enabled: false` in them wins over the `true` before it.
  const body: BlueprintUpdate = { type: "agent", enabled: true, ...changes };
  const { data } = await ben.PATCH("/blueprints/{blueprint_id}", {
    params: { path: { blueprint_id } },
    body,
  });
  if (!data) throw new Error("The automation wasn't made");
  // The answer of the edit is returned, not that of the creation, because its triggers carry what
  // the service has added, such as a webhook's address.
  return data.data;
}

/**
 * Reads the store anew at each call, which is what lets `expect.poll` see runs that come later.
 */
function runsOf({ id }: PromptBlueprint) {
  return automationRuns(service.store)
    .list()
    .filter(({ automation_id }) => automation_id === id);
}

const daily = {
  type: "rrule",
  rrule_expression: "FREQ=DAILY",
  timezone: "UTC",
  start_at: "2027-01-04T08:00:00Z",
} as const;

/**
 * Looks at the first trigger only. `undefined` means that there is no schedule there, `null` that
 * the schedule has no next run, and the tests tell the two apart.
 */
const nextRunOf = ({ id }: PromptBlueprint) => {
  const [trigger] = automations(service.store).get(id)?.triggers ?? [];
  return trigger?.type === "rrule" ? trigger.next_run_at : undefined;
};

test("a schedule starts a run when it comes due, and one for all that were missed", async () => {
  // Ten milliseconds before the first run is due, so that both automations exist before it and
  // neither has run yet.
  now = Date.parse("2027-01-04T07:59:59.990Z");
  const off = await addAutomation({ triggers: [daily], enabled: false });
  const on = await addAutomation({ triggers: [daily] });
  expect(runsOf(on)).toEqual([]);
  now = Date.parse("2027-01-04T08:00:00Z");
  await expect.poll(() => runsOf(on).length).toBe(1);
  expect(runsOf(on)[0]).toMatchObject({ invoked_by: null });

  // The runs of 5, 6, 7 and 8 January at 08:00 have all been missed by now. One run stands for the
  // four, which makes two with that of 4 January.
  now = Date.parse("2027-01-08T12:00:00Z");
  // Whatever changes, the next run is looked for anew.
  automations(service.store).patch(on.id, {});
  await expect.poll(() => nextRunOf(on)).toBe("2027-01-09T08:00:00.000Z");
  expect(runsOf(on)).toHaveLength(2);
  // A schedule that is off moves on to its next date as well, but without a run, so switching it
  // on later wouldn't make up for old dates.
  await expect.poll(() => nextRunOf(off)).toBe("2027-01-09T08:00:00.000Z");
  expect(runsOf(off)).toEqual([]);
});

test("a schedule that is looked for without end runs once more and then rests", async () => {
  const automation = await addAutomation({ triggers: [daily] });
  const [before] = automation.triggers ?? [];
  if (before?.type !== "rrule") throw new Error("The schedule is missing");
  // Steps of 24 hours from 08:00 land on 08:00 again every time, so the hour 3 is never met and a
  // search for the next date would find nothing however far it went.
  const endless = { ...before, rrule_expression: "FREQ=HOURLY;INTERVAL=24;BYHOUR=3" };
  // Due right now, so the one run doesn't depend on finding a date. Only the run after it does.
  const next_run_at = new Date(now).toISOString();
  automations(service.store).patch(automation.id, { triggers: [{ ...endless, next_run_at }] });
  await expect.poll(() => runsOf(automation).length, { timeout: 10_000 }).toBe(1);
  expect(nextRunOf(automation)).toBeNull();
});

test("whoever made an automation hears that it fails by itself, once until they have read it", async () => {
  const automation = await addAutomation({ triggers: [{ type: "event", event_type: "webhook.received" }] });
  const params = { path: { canvas_id: automation.canvas_id } };
  // With this text the runs below start but end as `error_failed`, which is a different path from
  // a start that is refused.
  service.writeCanvas(automation.canvas_id, "Show an error", null);
  await service.as("user_ben").PATCH("/canvas/{canvas_id}", { params, body: { title: "Breaks" } });
  service.trialDesk.change({ assistant_speed: 1000 });
  // Picks out the notices by the automation's title, since Ben's list is shared with the other
  // tests.
  const failures = () =>
    notifications(service.store)
      .list("user_ben")
      .filter(({ message }) => message?.includes("“Breaks”"))
      .map(({ type, message }) => [type, message]);
  const [trigger] = automation.triggers ?? [];
  const url = trigger?.type === "event" ? (trigger.data?.url ?? "") : "";
  const failed = () => runsOf(automation).filter((run) => runStatus(service.store, run) === "error_failed");
  // The second request waits until the first run has failed, so the second failure meets a notice
  // that is still unread.
  for (const count of [1, 2]) {
    await fetch(url, { method: "POST" });
    await expect.poll(() => failed().length).toBe(count);
  }
  // A disabled account can't run anything, so the next request is refused before a run begins.
  people(service.store).patch("user_bot_triage", { status: "disabled" });
  automations(service.store).patch(automation.id, { run_as_user_id: "user_bot_triage" });
  const refused = await fetch(url, { method: "POST" });
  // Enabled again before the checks, so that a failed check doesn't leave the account disabled for
  // the tests that follow.
  people(service.store).patch("user_bot_triage", { status: "active" });
  expect(refused.status).toBe(422);
  // Two failed runs leave one notice, and the refused start adds another with its own reason.
  expect(failures()).toEqual([
    ["agent.execution.failed", "The automation “Breaks” could not finish its run"],
    ["agent.execution.failed", expect.stringContaining("“Breaks” couldn't start: The account")],
  ]);
});

test("whoever knows a webhook's address starts runs, until the automation is off", async () => {
  const automation = await addAutomation({ triggers: [{ type: "event", event_type: "webhook.received" }] });
  const [trigger] = automation.triggers ?? [];
  const url = trigger?.type === "event" ? (trigger.data?.url ?? "") : "";
  const send = async (address: string, body: string) =>
    (await fetch(address, { method: "POST", body })).status;

  // The run is already recorded when the 202 arrives, so the next line needs no polling.
  expect(await send(url, '{"deployed":"4.2"}')).toBe(202);
  expect(runsOf(automation)).toHaveLength(1);
  // An address that lacks its last character, or all that follows its last dot, is answered as
  // unknown.
  expect(await send(url.slice(0, -1), "")).toBe(404);
  expect(await send(url.replace(/[^.]+$/, ""), "")).toBe(404);
  // One byte more than 1 MiB, or 1,048,577 bytes.
  expect(await send(url, "x".repeat(1024 * 1024 + 1))).toBe(413);
  automations(service.store).patch(automation.id, { enabled: false });
  // The address is still known when the automation is off, hence 409 and not 404. The count below
  // shows that no refused request left a run.
  expect(await send(url, "")).toBe(409);
  expect(runsOf(automation)).toHaveLength(1);
});

test("a program that never stops calling starts sixty runs a minute at most", async () => {
  const automation = await addAutomation({ triggers: [{ type: "event", event_type: "webhook.received" }] });
  const [trigger] = automation.triggers ?? [];
  const url = trigger?.type === "event" ? (trigger.data?.url ?? "") : "";
  people(service.store).patch("user_bot_triage", { status: "disabled" });
  // None of them gets further than being counted.
  automations(service.store).patch(automation.id, { run_as_user_id: "user_bot_triage" });
  const statuses: number[] = [];
  // The clock stands still, so all 61 calls fall into the same minute. The 60th still gets as far
  // as the disabled account and its 422, the 61st is over the limit.
  for (let calls = 0; calls < 61; calls++) statuses.push((await fetch(url, { method: "POST" })).status);
  const refused = await fetch(url, { method: "POST" });
  // A full minute later calls are counted afresh, and the answer is 422 again instead of 429.
  now += MINUTE_MS;
  const later = await fetch(url, { method: "POST" });
  people(service.store).patch("user_bot_triage", { status: "active" });
  expect(statuses.slice(-2)).toEqual([422, 429]);
  expect([refused.headers.get("retry-after"), later.status]).toEqual(["60", 422]);
});

test("only who may change an automation learns its webhook's address", async () => {
  const { canvas_id } = await addAutomation({
    triggers: [{ type: "event", event_type: "webhook.received" }],
  });
  const grant = { grantee_type: "organization", permission_level: "viewer", source: "direct" } as const;
  const ben = service.as("user_ben");
  const params = { path: { canvas_id } };
  // Added to the grants that are there, since replacing them could take away Ben's own access.
  canvases(service.store).patch(canvas_id, {
    grants: [...(canvases(service.store).get(canvas_id)?.grants ?? []), grant],
  });
  const seen = await Promise.all(
    [ben, service.as("user_mila")].map(async (reader) => {
      const { data } = await reader.GET("/canvas/{canvas_id}", { params });
      return data?.data.prompt_blueprint?.triggers?.[0];
    }),
  );
  // Both readers get the trigger, but for a viewer its `data`, which holds the address, is null.
  expect(seen).toMatchObject([{ data: { url: expect.any(String) } }, { data: null }]);
});

// The columns are what is waited for, the mode, the text and the number of runs, and the title
// takes them in that order. In the second row the @ follows a letter, so it is part of a mail
// address and no mention. In the last row the blank phrase counts for nothing and the automation
// waits for a mention, which "Hello" isn't.
test.each([
  ["a mention", { require_mention: true }, "Hi @Korvel, any news?", 1],
  ["a mention", { require_mention: true }, "Write to jo@korvel.example", 0],
  ["every message", { require_mention: false }, "Good morning", 1],
  ["a phrase", { require_mention: false, custom_trigger_word: "New bug" }, "There's a new bug", 1],
  ["a phrase", { require_mention: false, custom_trigger_word: "New bug" }, "All is well", 0],
  ["a phrase left blank, as a mention,", { require_mention: false, custom_trigger_word: " " }, "Hello", 0],
])("in a channel, an automation that waits for %s (%j) hears %j: %i runs", async (_, mode, text, runs) => {
  const channel = channels(service.store).get("slack_channel_design");
  if (!channel) throw new Error("There is no channel");
  const { type, id: origin_id, name: origin_name, url: origin_url } = channel;
  const automation = await addAutomation({
    channels: [{ type, origin_id, origin_name, origin_url, ...mode }],
  });
  const sender = people(service.store).get("user_mila") as Person;
  receiveChannelMessage(service, { channel, sender, text });
  // Automations of earlier rows stay on and may hear this message too, so only the runs of this
  // row's automation are compared. Zero runs give an empty list.
  expect(runsOf(automation).map(({ invoked_by }) => invoked_by)).toEqual(Array(runs).fill("user_mila"));
});

test("mail to an automation's address starts it, from the senders that count", async () => {
  const filters = { senders: [{ id: "jo@fjord.example" }] };
  const trigger = { type: "event", event_type: "ingress_email.received", filters } as const;
  const automation = await addAutomation({ triggers: [trigger] });
  const [stored] = automation.triggers ?? [];
  // The service makes up the address when it stores the trigger, so it has to be read from the
  // answer.
  const to = stored?.type === "event" ? (stored.data?.email_address ?? "") : "";
  const mail = { to, subject: "Prices", text: "What does it cost?" };
  expect(receiveMail(service, { ...mail, from: "spam@elsewhere.example" })).toBeUndefined();
  // Capitals differ from the filter on purpose: addresses are compared in lower case.
  expect(receiveMail(service, { ...mail, from: "Jo@Fjord.example" })?.automation_id).toBe(automation.id);
});
