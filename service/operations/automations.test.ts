/*
 * Tests automations from the outside: making and changing them, their triggers, channels and
 * restriction policies, and the runs they start. Requests go to one shared test service as
 * different people, while the records are read or written directly where a test needs a certain
 * state or wants to see what was stored. Most tests make their own automation with
 * `addAutomation`, edit it with `change` and start it with `run`. Policies of the organisation and
 * the assistant's speed belong to the whole service, so a test that changes them affects those
 * after it unless it sets them back.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { AgentRunStatus, AutomationTriggerWrite, RestrictionPolicyBody } from "@/api/types";
import { openConversation } from "../assistant/conversation";
import { addCanvas } from "../records/add-canvas";
import { automationRuns } from "../records/automation-runs";
import { automationOf, automations } from "../records/automations";
import { canvases } from "../records/canvases";
import { chats } from "../records/chats";
import { creatorGrant } from "../records/grants";
import { keepsToItself } from "../records/keeps-to-itself";
import { type Person, people } from "../records/people";
import { defaultAgentPolicyOf, storedPolicy, storePolicy } from "../records/restrictions";
import { NORTHWIND } from "../seeds/northwind";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/** Ben's automation, which the whole company may see. */
function addAutomation(content = "Sum up the week", enabled = false): string {
  const ben = people(service.store).get("user_ben") as Person;
  const grants = [
    creatorGrant(ben.id),
    { grantee_type: "organization", permission_level: "viewer", source: "direct" } as const,
  ];
  // An automation is two records: a canvas of type "agent" with the instructions, and an entry
  // with the id `blueprint_` plus the canvas id that says whether it is on. The canvas id is
  // returned, and requests accept it as `blueprint_id`.
  const { id } = addCanvas(service, ben, { canvas_type: "agent", title: "Weekly", content, grants });
  automations(service.store).put({ id: `blueprint_${id}`, canvas_id: id, enabled });
  return id;
}

const change = (personId: string, blueprint_id: string, body: object) =>
  service.as(personId).PATCH("/blueprints/{blueprint_id}", {
    params: { path: { blueprint_id } },
    body: { type: "agent", ...body },
  });

async function getCanvas(personId: string, canvas_id: string) {
  const { data } = await service.as(personId).GET("/canvas/{canvas_id}", { params: { path: { canvas_id } } });
  return data?.data;
}

/** Begins a run so slowly that it can be looked at; `finish` hurries it to its end. */
async function run(personId: string, blueprint_id: string) {
  // Has to happen before the run is requested, or the run could be over before a test looks at it.
  // The speed holds for the whole service and stays low until a `finish` raises it.
  service.trialDesk.change({ assistant_speed: 0.02 });
  // `addAutomation` leaves automations switched off by default, and one that is off starts only
  // with this flag.
  const body = { blueprint_id, override_disabled: true };
  const { data } = await service.as(personId).POST("/blueprint_runs", { body });
  const started = automationRuns(service.store).get(data?.data.id ?? "");
  const chat = chats(service.store).get(started?.chat_id ?? "");
  if (!chat) throw new Error("There is no run");
  const conversation = openConversation(service, chat);
  // Raises the speed first and then waits until the conversation is idle, so whoever awaits it
  // sees the run's final state. A test that needs a run still under way simply doesn't call it.
  const finish = () => {
    service.trialDesk.change({ assistant_speed: 1000 });
    return conversation.idle();
  };
  return { canvasId: chat.canvas_id, conversation, finish };
}

test("a new automation holds its instructions, schedule and channels", async () => {
  const ben = service.as("user_ben");
  const channel = {
    type: "slack_channel",
    origin_id: "slack_channel_support",
    origin_name: "support",
    origin_url: "https://northwind.slack.example/archives/support",
  } as const;
  const schedule = { type: "rrule", rrule_expression: "FREQ=DAILY", timezone: "Europe/Madrid" } as const;
  const { data } = await ben.POST("/blueprints", {
    body: {
      ...{ type: "agent", name: "Answers", prompt: "Answer in **one** sentence.", enabled: false },
      ...{ triggers: [schedule], channels: [channel], source_template_id: "support-answers" },
    },
  });
  const id = data?.data.canvas_id ?? "";
  // Two things come back that weren't sent: the time of the schedule's next run, and
  // `require_mention`, which is true when the channel says nothing about it.
  expect(await getCanvas("user_ben", id)).toMatchObject({
    canvas_type: "agent",
    title: "Answers",
    content: expect.stringContaining("Answer in **one** sentence."),
    prompt_blueprint: {
      enabled: false,
      triggers: [{ ...schedule, next_run_at: expect.any(String) }],
      channels: [{ ...channel, require_mention: true }],
    },
  });
  const listed = await ben.GET("/blueprint_channels", { params: { query: { query: "support" } } });
  const names = listed.data?.data.map(({ blueprint }) => blueprint?.name);
  // This isn't the automation made above, which is called “Answers”, so the search has to find
  // channels of automations that were there before.
  expect(names).toContain("Draft answers for support");
});

test("new automations write to whoever makes them, not to the admin who chose that for all", async () => {
  const ana = service.as("user_ana");
  const { data } = await ana.GET("/restrictions/organization");
  // Turns the preset from the form in which it is answered into the form in which it is sent. Each
  // system is closed as a whole and only the resources listed under it are opened, so the list of
  // resources says exactly where an automation may write.
  const preset: RestrictionPolicyBody = {
    version: 1,
    default_access: "read_only",
    system_overrides: (data?.data.restricted_preset?.system_overrides ?? []).map((system) => ({
      system: system.key,
      access: "no_access",
      resource_overrides: (system.resource_overrides ?? []).map(({ resource_type, resource_id }) => ({
        ...{ resource_type, resource_id },
        access: "full_access",
      })),
    })),
  };
  await ana.PATCH("/restrictions/organization", { body: { default_agent_policy: preset } });
  // Lists the resource ids in the policy stored for an automation, across all its systems. It
  // gives undefined if there is no automation or no policy for it.
  const placesOf = async (canvas_id = "") => {
    const automation = automationOf(service.store, canvas_id);
    const policy = automation && storedPolicy(service.store, automation.id);
    return policy?.system_overrides.flatMap((system) =>
      system.resource_overrides.map((each) => each.resource_id),
    );
  };
  const { data: added } = await service.as("user_ben").POST("/blueprints", {
    body: { type: "agent", name: "Careful", enabled: false, triggers: [] },
  });
  const made = added?.data.canvas_id;
  // Taken back before anything is expected, so later tests don't inherit it. It also shows that
  // the automation got a policy of its own when it was made: removing the default no longer
  // changes it.
  await ana.PATCH("/restrictions/organization", { body: { default_agent_policy: null } });
  // Ana chose the policy, yet the places are Ben's own direct messages and address, because he
  // made the automation.
  expect(await placesOf(made)).toEqual(["slack_dm_user_ben", "ben.okafor@northwind.example"]);

  // A copy is somebody else's.
  const grants = [{ grantee_type: "organization", permission_level: "editor", source: "direct" }] as const;
  // The grant to the organisation gives Mila access to Ben's canvas, so that she can make the
  // copy.
  canvases(service.store).patch(made ?? "", { grants });
  const copy = await service
    .as("user_mila")
    .POST("/canvas/{canvas_id}/duplicate", { params: { path: { canvas_id: made ?? "" } } });
  expect((await placesOf(copy.data?.data.id))?.[0]).toBe("slack_dm_user_mila");
});

test("a new automation may do what admins allow new ones, beside what its person may", async () => {
  const policy: RestrictionPolicyBody = { version: 1, default_access: "read_only", system_overrides: [] };
  storePolicy(service.store, defaultAgentPolicyOf(NORTHWIND), policy);
  // The default for new automations and the organisation's own policy differ on purpose:
  // “read_only” and “full_access” must each turn up in their own part of the answer.
  storePolicy(service.store, NORTHWIND, { ...policy, default_access: "full_access" });
  const ben = service.as("user_ben");
  const { data } = await ben.POST("/blueprints", {
    body: { type: "agent", name: "Careful", enabled: false, triggers: [] },
  });
  // The default goes as soon as the automation exists, so “read_only” below can only come from
  // what the automation was given. The organisation's policy must stay until the effective one has
  // been asked for.
  storePolicy(service.store, defaultAgentPolicyOf(NORTHWIND), null);
  const path = { canvas_id: data?.data.canvas_id ?? "" };
  const effective = await ben.GET("/canvas/{canvas_id}/effective_restriction_policy", { params: { path } });
  storePolicy(service.store, NORTHWIND, null);
  expect(effective.data?.data).toMatchObject({
    agent_policy: { default_access: { key: "read_only" } },
    user_policy: { default_access: { value: "full_access" } },
    grants_user_access: false,
  });
});

test.each([
  ["a text that is no rule", { type: "rrule", rrule_expression: "every day" }],
  ["a zone that nobody lives in", { type: "rrule", rrule_expression: "FREQ=DAILY", timezone: "Moon/Sea" }],
  ["an event that nobody tells of", { type: "event", event_type: "weather.changed" }],
])("%s starts nothing, and is refused", async (_, trigger) => {
  const { response } = await change("user_ben", addAutomation(), { triggers: [trigger] });
  expect(response.status).toBe(422);
});

test("triggers keep their ids and a webhook its address, whatever an edit sends", async () => {
  const id = addAutomation();
  const webhook = { type: "event", event_type: "webhook.received" };
  const first = await change("user_ben", id, { triggers: [webhook] });
  const [stored] = first.data?.data.triggers ?? [];
  // An id this automation doesn't have. It must not be taken over, so the answer has to carry a
  // fresh one.
  const daily = { type: "rrule", rrule_expression: "FREQ=DAILY", id: "of_another_automation" };
  const edited = { ...webhook, id: stored?.id, data: { url: "https://elsewhere.example" } };
  // Sends the stored webhook twice, both times with its id and a different address. The first
  // keeps the id and the stored address; the second can't have the same id again and becomes a
  // trigger of its own.
  const { data } = await change("user_ben", id, { triggers: [daily, edited, edited] });
  expect(data?.data.triggers).toEqual([
    expect.objectContaining({ rrule_expression: "FREQ=DAILY", id: expect.stringMatching(/^trigger_/) }),
    stored,
    expect.objectContaining({ event_type: "webhook.received" }),
  ]);
  expect(new Set(data?.data.triggers?.map((trigger) => trigger.id)).size).toBe(3);
});

test("two people who change triggers at once lose neither's change", async () => {
  const id = addAutomation();
  const ben = service.as("user_ben");
  // `known` names the triggers that the person had on screen when they began to edit. The service
  // can then tell a trigger they removed from one they never saw.
  const save = async (known: readonly { id: string }[], triggers: object[]) => {
    const { data } = await ben.PATCH("/blueprints/{blueprint_id}", {
      params: { path: { blueprint_id: id }, query: { known: known.map((trigger) => trigger.id).join() } },
      body: { type: "agent", triggers: triggers as AutomationTriggerWrite[] },
    });
    return data?.data.triggers ?? [];
  };
  const daily = { type: "rrule", rrule_expression: "FREQ=DAILY" };
  const hourly = { type: "rrule", rrule_expression: "FREQ=HOURLY" };
  const first = await save([], [daily]);
  // This save knows of no triggers, so the daily one that is already stored isn't taken as
  // removed: it stays, behind the hourly one that was sent.
  const both = await save([], [hourly]);
  expect(both).toEqual([expect.objectContaining(hourly), ...first]);
  // Both are known now and only the daily one is sent, so the hourly one is removed.
  expect(await save(both, first)).toEqual(first);
  // Whoever still saw the other one doesn't bring it back.
  expect(await save(both, both)).toEqual(first);
});

test("a team's mentions start one automation: a second one isn't switched on beside it", async () => {
  const team = { type: "linear_team", origin_id: "linear_team_web", origin_name: "Web", origin_url: "" };
  const [first, second] = [addAutomation(), addAutomation()];
  // Each step relies on the state the last one left. The third is refused because the first
  // automation is on with the same team. The fourth saves that automation's own channel again,
  // which is no conflict with itself. Once the fifth has switched it off, the sixth may switch on
  // the second.
  const changes = [
    [first, { channels: [team], enabled: true }],
    [second, { channels: [team] }],
    [second, { enabled: true }],
    [first, { default_model: null, channels: [team] }],
    [first, { enabled: false }],
    [second, { enabled: true }],
  ] as const;
  const answers = [];
  // Sent one after the other and not with `Promise.all`, since the order decides which one is
  // refused.
  for (const [id, body] of changes) answers.push(await change("user_ben", id, body));
  expect(answers.map(({ response }) => response.status)).toEqual([200, 200, 409, 200, 200, 200]);
  expect(answers[2]?.error).toMatchObject({ detail: "“Weekly” answers in Web already, and only one can" });
});

// The automation is Ben's and the organisation may only view it. So Mila lacks the right to change
// it, which gives 403, while Ben has that right and fails with 422 on the value he sends.
test.each([
  ["a reader turns it on", "user_mila", { enabled: true }, 403],
  ["its creator has it run as a colleague", "user_ben", { run_as_user_id: "user_ana" }, 422],
  ["its creator has it run as a bot", "user_ben", { run_as_user_id: "user_bot_triage" }, 200],
])("%s: %s is answered", async (_, personId, body, status) => {
  const { response } = await change(personId, addAutomation(), body);
  expect(response.status).toBe(status);
});

test("running as its creator, an automation may do nothing that it isn't allowed expressly", async () => {
  const id = addAutomation();
  const policy: RestrictionPolicyBody = { version: 1, default_access: "full_access", system_overrides: [] };
  // Full access holds only in the first step. Running as Ben turns the default into “no_access”
  // although full access is sent along, and sending it again while it still runs as him changes
  // nothing. Ending that doesn't bring the old default back.
  const changes = [{ policy }, { policy, run_as_user_id: "user_ben" }, { policy }, { run_as_user_id: null }];
  const accesses = [];
  for (const body of changes) {
    const { data } = await change("user_ben", id, body);
    accesses.push(data?.data.policy?.default_access);
  }
  expect(accesses).toMatchObject(
    ["full_access", "no_access", "no_access", "no_access"].map((key) => ({ key })),
  );
});

test("runs open other canvases until people choose “No access” for everything", async () => {
  const id = addAutomation();
  const policy = (default_access: string) => ({
    policy: { version: 1, default_access, system_overrides: [] },
  });
  // Each step holds what happens, the change that is sent and whether the automation keeps to
  // itself afterwards. Running as its creator brings “no_access” by itself, so sending that
  // default along in the second step is no choice and closes nothing. In the fifth step somebody
  // moves from “read_only” to “no_access” while it runs as whoever starts it: that is a choice,
  // and it still holds when it runs as its creator again.
  const steps: [string, object, boolean][] = [
    ["runs as its creator", { run_as_user_id: "user_ben" }, false],
    ["an app is restricted there, and the default sent along", policy("no_access"), false],
    ["runs as whoever starts it again", { run_as_user_id: null }, false],
    ["may read", policy("read_only"), false],
    ["has no access", policy("no_access"), true],
    ["runs as its creator after that", { run_as_user_id: "user_ben" }, true],
  ];
  const closed = [];
  for (const [step, body] of steps) {
    await change("user_ben", id, body);
    // The step's name is kept beside the result, so a failure tells which step went wrong.
    closed.push([step, keepsToItself(service.store, `blueprint_${id}`)]);
  }
  expect(closed).toEqual(steps.map(([step, _, isClosed]) => [step, isClosed]));
});

test("the assistant works in a run's chat for whoever started it, and the run tells how that went", async () => {
  const automation = addAutomation("Write it into the canvas");
  // Mila may only view Ben's automation, and that is enough to start it.
  const { canvasId, finish } = await run("user_mila", automation);
  // Ben looks on while the run is still slowed down. It is his automation, but the run must name
  // Mila as the one who started it.
  expect(await getCanvas("user_ben", canvasId)).toMatchObject({
    canvas_type: "workflow_run",
    title: "Weekly",
    blueprint: { canvas_id: automation },
    agent_execution: { status: "running", invoked_by_user: { id: "user_mila" } },
  });
  await finish();
  const done = await getCanvas("user_mila", canvasId);
  // Lists of runs tell in a line what came of it.
  expect(done?.agent_execution).toMatchObject({
    status: "completed",
    status_message: expect.stringMatching(/^[\p{L}\p{N}]/u),
  });
  expect(done?.content).not.toBe("");

  // Usage is asked for by the automation's own id with its prefix, not by the canvas id that
  // starts a run.
  const path = { blueprint_id: `blueprint_${automation}` };
  const usage = await service.as("user_ben").GET("/usage/by-blueprint/{blueprint_id}", { params: { path } });
  expect(Number(usage.data?.data.total_credits)).toBeGreaterThan(0);
});

test("a run that fails says so, and so does one that somebody stops", async () => {
  // These instructions make the test service's assistant fail, so the run ends in an error without
  // anything being broken from outside.
  const failing = await run("user_ben", addAutomation("Show an error"));
  await failing.finish();
  expect((await getCanvas("user_ben", failing.canvasId))?.agent_execution).toMatchObject({
    status: "error_failed",
    status_message: "The model didn't answer in time.",
  });

  const automation = addAutomation();
  const stopped = await run("user_ben", automation);
  // Interrupts the conversation directly while the slow run is still going; finishing it first
  // would leave nothing to stop.
  stopped.conversation.interrupt(people(service.store).get("user_ben") as Person);
  const listRuns = async (...run_status: AgentRunStatus[]) => {
    const query = { blueprint_id: automation, run_status };
    const { data } = await service.as("user_ben").GET("/canvas/", { params: { query } });
    return data?.data.map(({ id }) => id);
  };
  // The failed run above belongs to another automation. It must not be listed here, although its
  // state is among those asked for.
  expect(await listRuns("cancelled", "error_failed")).toEqual([stopped.canvasId]);
  expect(await listRuns("running")).toEqual([]);
});

test("the runs of some automations are listed by the ids that usage names", async () => {
  const [first, second, other] = [addAutomation(), addAutomation(), addAutomation()];
  const runs = [await run("user_ben", first), await run("user_ben", second), await run("user_ben", other)];
  // Here automations are named with their prefix, whereas the list by `blueprint_id` in other
  // tests takes the canvas id. The third automation has a run too, which must stay out.
  const query = { workflow_id: [`blueprint_${first}`, `blueprint_${second}`] };
  const { data } = await service.as("user_ben").GET("/canvas/", { params: { query } });
  const wanted = runs.slice(0, 2).map(({ canvasId }) => canvasId);
  // Compared as sets, since the order of the runs isn't what is tested.
  expect(new Set(data?.data.map(({ id }) => id))).toEqual(new Set(wanted));
});

test("a run of which nobody knows how it went is listed, but in no state", async () => {
  // Looks among the stored runs for one without a noted outcome, and takes the first.
  const [lost] = automationRuns(service.store)
    .list()
    .filter(({ noted }) => noted === null);
  const automation = lost && automations(service.store).get(lost.automation_id);
  const creator = automation && canvases(service.store).get(automation.canvas_id)?.creator_id;
  // Asks as the creator of the automation, so that missing rights can't be why the run isn't
  // found. The page of 200 leaves room for runs of the same automation that come before it.
  const list = async (run_status?: AgentRunStatus[]) => {
    const query = { blueprint_id: automation?.canvas_id, run_status, size: 200 };
    const { data } = await service.as(creator ?? "").GET("/canvas/", { params: { query } });
    return data?.data.find(({ id }) => id === lost?.canvas_id);
  };
  expect(await list()).toMatchObject({ agent_execution: null });
  // A run without a state fits none of these filters, so it drops out as soon as states are asked
  // for.
  expect(await list(["completed", "cancelled", "error_failed"])).toBeUndefined();
});

test("an automation that is off runs only when somebody insists", async () => {
  const blueprint_id = addAutomation();
  // Leaves out `override_disabled`, which `run` always sends, so the automation being off is what
  // stops it.
  const refused = await service.as("user_ben").POST("/blueprint_runs", { body: { blueprint_id } });
  expect(refused.response.status).toBe(409);
});

// Both cases are well-formed but too large. The prompt repeats a short heading 30,000 times, which
// makes 120,000 characters and as many blocks as headings. The 200 channels carry names of 200
// characters and addresses of more than 500, so together they exceed 140,000 characters.
test.each([
  ["instructions of more blocks than any window shows", { prompt: "# a\n".repeat(30_000) }, 413],
  [
    "channels that would come with each list of automations",
    {
      channels: Array.from({ length: 200 }, (_, index) => ({
        type: "slack_channel" as const,
        origin_id: `C${index}`,
        origin_name: "a".repeat(200),
        origin_url: `https://example.com/${"a".repeat(500)}`,
      })),
    },
    422,
  ],
])("nobody makes an automation with %s", async (_, more, status) => {
  // The oversized part is spread last and added to a body that is otherwise small, so it alone
  // accounts for the refusal.
  const body = { type: "agent" as const, name: "Heavy", triggers: [], enabled: false, ...more };
  expect((await service.as("user_ben").POST("/blueprints", { body })).response.status).toBe(status);
});
