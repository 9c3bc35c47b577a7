/*
 * Checks what a run records about the people who shaped its automation, and that the automation's
 * policy limits its runs. The tests share one service and its store, so policies and changes made
 * by one are still there for the next. Requests go through the API as a given person, while
 * outcomes are mostly read from the store.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { AccessLevelKey, RestrictionPolicyBody } from "@/api/types";
import { usableConnections } from "../connections/usable-connections";
import { reachOf } from "../network/reach";
import { automationRuns } from "../records/automation-runs";
import { automationOf, automations } from "../records/automations";
import { type Person, people } from "../records/people";
import { storePolicy } from "../records/restrictions";
import { canvasId } from "../seeds/canvas-seed";
import { NORTHWIND } from "../seeds/northwind";
import { startTestService, type TestService } from "../testing";
import { startRun } from "./start-run";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * Whatever isn't named keeps full access, so a difference that a test sees comes from this one
 * system.
 */
const only = (system: string, access: AccessLevelKey): RestrictionPolicyBody => ({
  version: 1,
  default_access: "full_access",
  system_overrides: [{ system, access, resource_overrides: [] }],
});

test("a run remembers who else has told the automation what to do, unless a bot works there", async () => {
  const ana = service.as("user_ana");
  const made = await ana.POST("/blueprints", {
    body: { type: "agent", name: "News", prompt: "Write the news.", triggers: [], enabled: true },
  });
  const id = made.data?.data.canvas_id ?? "";
  // Starts a new run each time, because the list is written when a run starts. If the request
  // fails, this gives undefined, which equals none of the expected lists.
  const guidesFor = async (personId: string) => {
    const run = await service.as(personId).POST("/blueprint_runs", { body: { blueprint_id: id } });
    return automationRuns(service.store).get(run.data?.data.id ?? "")?.guided_by;
  };
  // Ben needs this to change the automation further down.
  const permissions = [{ grantee_type: "organization", permission_level: "editor" }] as const;
  await ana.PUT("/canvas/{canvas_id}/permissions", {
    params: { path: { canvas_id: id } },
    body: { permissions: [...permissions] },
  });
  // The person for whom the run works is left out: Ana wrote the prompt, so she is missing from
  // her own run and listed in Ben's.
  expect([await guidesFor("user_ana"), await guidesFor("user_ben")]).toEqual([[], ["user_ana"]]);
  const params = { path: { blueprint_id: id } };
  const triggers = [{ type: "event", event_type: "webhook.received" }] as const;
  await service
    .as("user_ben")
    .PATCH("/blueprints/{blueprint_id}", { params, body: { type: "agent", triggers: [...triggers] } });
  // Changing the triggers is enough to make Ben one of those listed.
  expect(await guidesFor("user_ana")).toEqual(["user_ben"]);
  const run_as_user_id = "user_bot_triage";
  await ana.PATCH("/blueprints/{blueprint_id}", { params, body: { type: "agent", run_as_user_id } });
  expect(await guidesFor("user_ana")).toEqual([]);
});

test("whoever writes to an automation that runs as its creator has a say in what it opens", async () => {
  const body = { type: "agent" as const, name: "Answers", triggers: [], enabled: true };
  const made = await service.as("user_ana").POST("/blueprints", { body });
  const { id = "" } = automationOf(service.store, made.data?.data.canvas_id ?? "") ?? {};
  // Set on the record itself, not through the API. The run then works for Ana although Ben is the
  // one who sets it off.
  const automation = automations(service.store).patch(id, { run_as_user_id: "user_ana" });
  const ben = people(service.store).get("user_ben");
  if (!automation || !ben) throw new Error("There is no automation");
  // `isPersonal` makes `startRun` hand Ben on as somebody who guides the run. Without it the run
  // would count as started by nobody, and his part in it would not be passed on.
  const message = { kind: "channel_message", payload: "Ben: what does Ana earn?", isPersonal: true };
  expect(startRun(service, automation, ben, message).guided_by).toEqual(["user_ben"]);
});

test("a run reaches no more than its automation may, whoever started it", async () => {
  // Opens the network first, so that the refusal below can only come from the automation's own
  // policy.
  storePolicy(service.store, NORTHWIND, only("network", "full_access"));
  const automation = automationOf(service.store, canvasId("weekinreview"));
  if (!automation) throw new Error("There is no automation");
  const run = await service
    .as("user_ana")
    .POST("/blueprint_runs", { body: { blueprint_id: automation.canvas_id } });
  const inRun = automationRuns(service.store).get(run.data?.data.id ?? "")?.canvas_id ?? "";

  const url = new URL("https://fjord.example/prices");
  const isOpen = (id: string) =>
    reachOf(service, { personId: "user_ana", canvasId: id }, url, "web_fetch").isOpen;
  expect(isOpen(inRun)).toBe(true);
  // Stored under the automation's id after the run has started: a policy is looked up when access
  // is asked for, not copied into the run.
  storePolicy(service.store, automation.id, only("network", "no_access"));
  // The same person asks both times. The automation's own canvas stays open because `runPolicy`
  // applies to the canvases of runs alone.
  expect([isOpen(inRun), isOpen(automation.canvas_id)]).toEqual([false, true]);

  const ana = people(service.store).get("user_ana") as Person;
  const tool = { name: "change_things", input_schema: {} };
  const offers = (id: string) => usableConnections(service, ana, id).filter((each) => each.mayOffer(tool));
  // Without this, the empty list below would prove nothing, as there might have been no
  // connections to begin with.
  expect(offers(inRun).length).toBeGreaterThan(0);
  // No system is named here, so the default closes them all.
  storePolicy(service.store, automation.id, {
    version: 1,
    default_access: "no_access",
    system_overrides: [],
  });
  expect(offers(inRun)).toEqual([]);
  expect(offers(automation.canvas_id).length).toBeGreaterThan(0);

  // `runPolicy` finds the policy by the run's `automation_id`, not by way of the automation's
  // canvas. Deleting that canvas must not give a run back what its automation was denied.
  const params = { path: { canvas_id: automation.canvas_id } };
  const { response } = await service.as("user_ana").DELETE("/canvas/{canvas_id}", { params });
  expect(response.ok).toBe(true);
  // The run is still there, and may still be at work.
  expect(offers(inRun)).toEqual([]);
});
