/*
 * Checks the organization's connector settings through the API of a running test service, and what
 * they do to the connections people see. One service is started for all tests, so a change made in
 * one is still there in the next.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { operations } from "@/api/types";
import { startTestService, type TestService } from "../testing";

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

type Query = operations["listOrgConnectorSettings"]["parameters"]["query"];

/**
 * Asks for up to 200 settings, more than the 130 expected below, so one page holds them all. A
 * response without data comes out as an empty list.
 */
async function listed(query: Query = {}, person = "user_ana") {
  const { data } = await service
    .as(person)
    .GET("/organization/user_connections", { params: { query: { first: 200, ...query } } });
  return data?.data ?? [];
}

test("there is a setting for each connector", async () => {
  const keys = (await listed()).map(({ key }) => key);
  // The set folds repeated keys together, so this counts distinct connectors. The number has to
  // follow the catalogue when connectors are added or removed.
  expect(new Set(keys).size).toBe(130);
});

// Each row holds a query, some keys that must be listed and some that must not. Other keys may
// appear as well.
test.each([
  [{ query: "goog" }, ["google_calendar", "google_drive"], ["gmail"]],
  [{ categories: ["finance", "calendar"] }, ["stripe", "google_calendar"], ["slack"]],
  [{ enabled: false }, ["telegram", "dropbox"], ["slack"]],
  [{ recommended: true }, ["notion", "linear"], ["slack"]],
  [{ connected: true }, ["slack", "figma"], ["notion"]],
] satisfies [Query, string[], string[]][])("%o lists %o and not %o", async (query, shown, missing) => {
  const keys = (await listed(query)).map(({ key }) => key);
  expect(keys).toEqual(expect.arrayContaining(shown));
  for (const key of missing) expect(keys).not.toContain(key);
});

test("what an admin switches off, nobody can connect, and everybody sees who decided it", async () => {
  const [jira] = await listed({ query: "jira" });
  if (!jira) throw new Error("Jira is missing");
  const { scope, type, key } = jira;
  const change = (person: string, body: { is_enabled?: boolean; is_recommended?: boolean }) =>
    service.as(person).POST("/organization/connection_settings", { body: { scope, type, key, ...body } });
  expect((await change("user_ben", { is_enabled: false })).response.status).toBe(403);
  expect(await listed({}, "user_ben")).toEqual([]);

  // Each call sends one field only. The check after them shows that switching the connector off
  // leaves the earlier recommendation in place.
  await change("user_ana", { is_recommended: true });
  await change("user_ana", { is_enabled: false });
  expect((await listed({ query: "jira" }))[0]).toMatchObject({
    is_enabled: false,
    is_recommended: true,
    creator: { id: "user_ana" },
  });
  const { data } = await service
    .as("user_ben")
    .GET("/connections/{slug}", { params: { path: { slug: key } } });
  // The first item is the connector's offer, which getConnector puts ahead of accounts and shares.
  expect(data?.data[0]).toMatchObject({ enabled: false, connect_redirect_url: null });

  // Once the connector is off and not recommended, recommending it alone is refused. Above, the
  // recommendation was made before the switch-off.
  await change("user_ana", { is_enabled: false, is_recommended: false });
  expect((await change("user_ana", { is_recommended: true })).response.status).toBe(422);
});

test("an account that needs its user can't be connected again while its connector is switched off", async () => {
  // Gives undefined when no connection needs its user again, so the toBeNull check below also
  // proves that the account is still listed and has only lost its link.
  const reconnect = async () => {
    const { data } = await service
      .as("user_ana")
      .GET("/connections/{slug}", { params: { path: { slug: "linear" } } });
    return data?.data.find(({ should_reauthorize }) => should_reauthorize)?.connect_redirect_url;
  };
  const enable = (is_enabled: boolean) =>
    service.as("user_ana").POST("/organization/connection_settings", {
      body: { scope: "organization", type: "mcp", key: "linear", is_enabled },
    });
  expect(await reconnect()).toContain("/integrations/linear/connect");
  await enable(false);
  expect(await reconnect()).toBeNull();
  // Switches the connector on again, since the service is shared by the whole file.
  await enable(true);
});
