/*
 * Checks the connections of an organisation through a running service: refreshing, the default
 * Slack workspace, removal, and the choice of channels. The order of the tests matters, as they
 * share one store. The test of the default leaves `SLACK` as the default, the channel test needs
 * both workspaces connected, and only the last test removes `SLACK`.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { createClock } from "@/shared/clock";
import { MINUTE_MS } from "@/shared/durations";
import { orgConnections } from "../records/org-connections";
import { startTestService, type TestService } from "../testing";

let service: TestService;
/**
 * Added to the real time whenever the service asks its clock, so raising it moves the service
 * forward without waiting.
 */
let later = 0;
beforeAll(async () => {
  service = await startTestService({ clock: createClock(() => Date.now() + later) });
});
afterAll(() => service.stop());

const SLACK = "connection_northwind_slack";
const GITHUB = "connection_northwind_github";

const connections = async (person = "user_ana") => {
  const { data } = await service.as(person).GET("/integrations/org_connections");
  return data?.data ?? [];
};
const path = { integration_id: SLACK };

test("a refresh is answered at once, and its counts come later", async () => {
  const indexed = async () => {
    const { data } = await service
      .as("user_ben")
      .GET("/integrations/org_connections/{integration_id}", { params: { path } });
    return data?.data.persisted_context;
  };
  const before = await indexed();
  const refresh = (person: string) =>
    service
      .as(person)
      .POST("/integrations/org_connections/{integration_id}/persisted_context/refresh", { params: { path } });
  // Ben can read the connection, as `indexed` does in his name, but may not change it.
  expect((await refresh("user_ben")).response.status).toBe(403);
  const { data } = await refresh("user_ana");
  // Neither the answer to the refresh nor a read right after it may show new counts. They appear
  // only once the clock has moved on by a minute.
  expect(data?.data.connections.find(({ id }) => id === SLACK)?.persisted_context).toEqual(before);
  expect(await indexed()).toEqual(before);
  later += MINUTE_MS;
  const after = await indexed();
  expect(after?.items?.[0]?.count).toBeGreaterThan(before?.items?.[0]?.count ?? 0);
  expect(Date.parse(after?.refreshed_at ?? "")).toBeGreaterThan(Date.parse(before?.refreshed_at ?? ""));
});

/**
 * Gives the ids of all default workspaces, not just the first, so that a second default left
 * behind would fail the comparisons below.
 */
const defaults = async () =>
  (await connections()).flatMap(({ id, data }) => (data.type === "slack" && data.is_default ? id : []));

test("exactly one Slack workspace is the default", async () => {
  const other = "connection_northwind_support_slack";
  const makeDefault = (person: string, installation_id: string) =>
    service.as(person).POST("/integrations/slack/installations/{installation_id}/default", {
      params: { path: { installation_id } },
    });
  expect((await makeDefault("user_ben", other)).response.status).toBe(403);
  await makeDefault("user_ana", other);
  expect(await defaults()).toEqual([other]);
  await makeDefault("user_ana", SLACK);
  expect(await defaults()).toEqual([SLACK]);
});

test("the pull requests' space is there as long as GitHub is connected", async () => {
  const spaces = async () => (await service.as("user_ben").GET("/spaces")).data?.data;
  expect(await spaces()).toMatchObject([{ key: "pull_requests", available: true }]);
  const remove = (person: string) =>
    service.as(person).DELETE("/integrations/org_connections/{integration_id}", {
      params: { path: { integration_id: GITHUB } },
    });
  expect((await remove("user_ben")).response.status).toBe(403);
  // Ben belongs to the organisation and gets 403. For someone outside it the connection doesn't
  // seem to exist at all, hence 404.
  expect((await remove("user_ana_halden")).response.status).toBe(404);
  await remove("user_ana");
  // The space stays in the list and only its `available` changes.
  expect(await spaces()).toMatchObject([{ available: false }]);
  const { data } = await service.as("user_ben").GET("/blueprint_channel_types");
  expect(data?.data.find(({ type }) => type === "github_repo")?.connected).toBe(false);
});

test("channels of both workspaces can be chosen, and at most 500", async () => {
  const admin = service.as("user_ana");
  const options = [];
  let after: string | undefined;
  // With 700 channels and 200 to a page this takes four requests, the last bringing 100. A missing
  // cursor ends the loop too, so it can't start again from the first page.
  do {
    const { data } = await admin.GET("/integrations/slack/channels", {
      params: { query: { first: 200, after } },
    });
    options.push(...(data?.data ?? []));
    after = (data?.page_info.has_next_page && data.page_info.end_cursor) || undefined;
  } while (after);
  expect(options).toHaveLength(700);
  expect(new Set(options.map(({ data }) => data?.slack_team?.name))).toEqual(
    new Set(["Northwind", "Northwind Support"]),
  );

  const all = options.map(({ key, data }) => ({
    channel_id: key,
    slack_team_id: data?.slack_team?.id ?? null,
  }));
  const choose = (person: string, channels: typeof all) =>
    service.as(person).PUT("/integrations/slack/channels/selection", { body: { channels } });
  const chosen = async () => (await admin.GET("/integrations/slack/channels/selection")).data?.data.channels;
  expect((await choose("user_ben", all.slice(0, 1))).response.status).toBe(403);
  // One more than the limit is refused as a whole, not cut down to 500.
  expect((await choose("user_ana", all.slice(0, 501))).error).toMatchObject({
    detail: "Too many channels selected",
  });
  // Exactly 500 entries are accepted. The unknown channel among them is dropped without an error,
  // which leaves 499.
  await choose("user_ana", [...all.slice(0, 499), { channel_id: "elsewhere", slack_team_id: null }]);
  expect(await chosen()).toEqual(all.slice(0, 499));
});

test("once the default workspace has gone, one that works takes its place", async () => {
  // Added without `trouble`, which makes it a candidate that works when a new default is chosen.
  orgConnections(service.store).put({
    id: "connection_labs",
    organization_id: "org_northwind",
    name: "Slack",
    created_at: "2026-12-01T10:00:00.000Z",
    data: { type: "slack", organization_name: "Northwind Labs", is_default: false },
  });
  // `SLACK` has to be the default at this point, since removing any other workspace leaves the
  // default as it is.
  await service.as("user_ana").DELETE("/integrations/org_connections/{integration_id}", { params: { path } });
  expect(await defaults()).toEqual(["connection_labs"]);
});
