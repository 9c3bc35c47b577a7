import { afterAll, beforeAll, expect, test } from "vitest";
import type { AccessLevelKey, RestrictionPolicyBody } from "@/api/types";
import { usableConnections } from "../connections/usable-connections";
import { reachOf } from "../network/reach";
import { automationRuns } from "../records/automation-runs";
import { automationOf } from "../records/automations";
import { type Person, people } from "../records/people";
import { storePolicy } from "../records/restrictions";
import { canvasId } from "../seeds/canvas-seed";
import { NORTHWIND } from "../seeds/northwind";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const only = (system: string, access: AccessLevelKey): RestrictionPolicyBody => ({
  version: 1,
  default_access: "full_access",
  system_overrides: [{ system, access, resource_overrides: [] }],
});

test("a run reaches no more than its automation may, whoever started it", async () => {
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
  storePolicy(service.store, automation.id, only("network", "no_access"));
  expect([isOpen(inRun), isOpen(automation.canvas_id)]).toEqual([false, true]);

  const ana = people(service.store).get("user_ana") as Person;
  const tool = { name: "change_things", input_schema: {} };
  const offers = (id: string) => usableConnections(service, ana, id).filter((each) => each.mayOffer(tool));
  expect(offers(inRun).length).toBeGreaterThan(0);
  storePolicy(service.store, automation.id, {
    version: 1,
    default_access: "no_access",
    system_overrides: [],
  });
  expect(offers(inRun)).toEqual([]);
  expect(offers(automation.canvas_id).length).toBeGreaterThan(0);

  const params = { path: { canvas_id: automation.canvas_id } };
  const { response } = await service.as("user_ana").DELETE("/canvas/{canvas_id}", { params });
  expect(response.ok).toBe(true);
  // The run is still there, and may still be at work.
  expect(offers(inRun)).toEqual([]);
});
