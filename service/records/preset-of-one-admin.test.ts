/*
 * Checks that a policy stored with one admin's own conversation and address is rewritten for its
 * owner: to the creator for an automation, to placeholders for an organisation's default. The same
 * stored policy serves both cases, and both results are compared whole, so that everything else in
 * it must stay as it was.
 */
import { expect, test } from "vitest";
import type { RestrictionPolicyBody } from "@/api/types";
import { NORTHWIND } from "../seeds/northwind";
import { startTestService } from "../testing";
import { automationOf } from "./automations";
import { people } from "./people";
import { readPresetsOfOneAdmin } from "./preset-of-one-admin";
import { defaultAgentPolicyOf, storedPolicy, storePolicy } from "./restrictions";

const open = (resource_type: string, resource_id: string) =>
  ({ resource_type, resource_id, access: "full_access" }) as const;

/** Ana, an admin, chose the preset; somebody else's address was added by hand. */
const presetWith = (conversation: string, address: string): RestrictionPolicyBody => ({
  version: 1,
  default_access: "read_only",
  system_overrides: [
    { system: "slack", access: "read_only", resource_overrides: [open("channel", conversation)] },
    {
      system: "email",
      access: "no_access",
      resource_overrides: [open("address", address), open("address", "desk@northwind.example")],
    },
  ],
});

test("a preset stored for one admin writes to whoever made the automation", async () => {
  const service = await startTestService();
  const { store } = service;
  // Ben makes it, not Ana: a policy that already names the creator's own conversation would be
  // left alone.
  const { data } = await service.as("user_ben").POST("/blueprints", {
    body: { type: "agent", name: "Digest", enabled: false, triggers: [] },
  });
  const automation = automationOf(store, data?.data.canvas_id ?? "")?.id ?? "";
  const stored = presetWith("slack_dm_user_ana", people(store).get("user_ana")?.email ?? "");
  for (const id of [automation, defaultAgentPolicyOf(NORTHWIND)]) storePolicy(store, id, stored);
  readPresetsOfOneAdmin(store);
  expect(storedPolicy(store, automation)).toEqual(
    presetWith("slack_dm_user_ben", people(store).get("user_ben")?.email ?? ""),
  );
  // The default belongs to no single automation, so there is no person to name. The desk address
  // stays, since it isn't Ana's.
  expect(storedPolicy(store, defaultAgentPolicyOf(NORTHWIND))).toEqual(
    presetWith("slack_dm_automation_creator", "automation_creator"),
  );
  await service.stop();
});
