/*
 * Exercises the audit log and its API tokens over HTTP against one running test service. The tests
 * share that service and the variable `now`, which its clock reads, so each one starts with the
 * records and the time that those before it left behind. Some events are put straight into the
 * store to give them chosen times and ids; the others come from requests that should leave a
 * trace. Two organisations take part, which lets the tests check that neither reaches the other's
 * tokens.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { operations } from "@/api/types";
import { createClock } from "@/shared/clock";
import { DAY_MS } from "@/shared/durations";
import { apiTokens } from "../records/api-tokens";
import { putAuditEvent, recordAuditEvent } from "../records/audit-events";
import { people } from "../records/people";
import { HALDEN } from "../seeds/halden";
import { startTestService, type TestService } from "../testing";

type Query = NonNullable<operations["listAuditEvents"]["parameters"]["query"]>;

let service: TestService;
/**
 * The service's clock reads this variable at every call, so adding to it moves the service's time
 * at once.
 */
let now = Date.parse("2027-03-02T10:00:00.000Z");

beforeAll(async () => {
  service = await startTestService({ clock: createClock(() => now) });
});
afterAll(() => service.stop());

/**
 * Gives an empty string when the request brings no data, so a refusal shows up in the caller's
 * expectations and not here.
 */
async function createToken(adminId: string, name = "Log archive"): Promise<string> {
  const { data } = await service.as(adminId).POST("/api_tokens", { body: { name, scopes: ["audit_read"] } });
  return data?.data.token ?? "";
}

/**
 * Uses a client that nobody is signed in to, so the bearer token alone decides what is answered.
 */
function read(token: string, query: Query = {}) {
  return service
    .client()
    .GET("/audit/events", { params: { query }, headers: { authorization: `Bearer ${token}` } });
}

test("an outside system that follows the cursor gets every event once, however rarely it asks", async () => {
  // “b” and “a” get the same time and are put in the wrong order on purpose: only a tie broken by
  // id lists “a” first. “old” lies eight days back, just outside the default of seven.
  for (const [id, daysAgo] of [
    ["old", 8],
    ["b", 2],
    ["a", 2],
    ["new", 1],
  ] as const) {
    const sentAt = new Date(now - daysAgo * DAY_MS).toISOString();
    putAuditEvent(service.store, HALDEN, { id, sent_at: sentAt, payload: { payload_type: "signed_in" } });
  }
  const token = await createToken("user_halden_1");
  const names: string[] = [];
  let after: string | undefined;
  const follow = async () => {
    // Reads pages of two until none is left. `after` lives outside the function, so the next call
    // goes on from where this one stopped; an answer without data ends the loop as well.
    for (let hasNext = true; hasNext; ) {
      const { data } = await read(token, { limit: 2, after });
      // The ids put in above have no underscore and are kept as they are. An id with one belongs
      // to an event the service recorded itself, which can't be foretold, so its name is noted
      // instead.
      names.push(
        ...(data?.data ?? []).map(({ event_id, name }) => (event_id.includes("_") ? name : event_id)),
      );
      after = data?.page_info.end_cursor ?? undefined;
      hasNext = data?.page_info.has_next_page ?? false;
    }
  };
  await follow();
  // Without a time to start from the last week is answered.
  expect(names).toEqual(["a", "b", "new", "api_token_created"]);
  // Nothing is new, so the page is empty and hands back the cursor that was sent. Without that,
  // `after` would be lost and the following round would start from the last week again.
  await follow();
  expect(names).toHaveLength(4);

  const admin = people(service.store).get("user_halden_1");
  if (admin) recordAuditEvent(service, "signed_out", admin);
  // The sign-out is now thirty days old, far outside the default week. It is found only because a
  // cursor moves the start back to the time of the last event read.
  now += 30 * DAY_MS;
  await follow();
  expect(names.slice(4)).toEqual(["signed_out"]);
  expect((await read(token, { after: "<end_cursor>" })).error?.status_code).toBe(422);
  // A start time that is asked for replaces the default week, so “old” appears after all.
  expect((await read(token, { start_time: "2027-01-01T00:00:00Z" })).data?.data[0]?.event_id).toBe("old");
});

test("a token reads its own organisation's events and nothing else, until it is revoked", async () => {
  const token = await createToken("user_ana", "  Grafana  ");
  // The token is shown once, when it is made; its full text must not be found in the stored
  // records.
  expect(JSON.stringify(apiTokens(service.store).list())).not.toContain(token);

  const admin = service.as("user_ana");
  const listed = async () =>
    (await admin.GET("/api_tokens")).data?.data.find(({ name }) => name === "Grafana");
  const made = await listed();
  expect(made).toMatchObject({ token_last4: token.slice(-4), last_used_at: null });
  expect(token.startsWith(made?.token_prefix ?? "?")).toBe(true);

  const { data } = await read(token);
  expect(data?.data.at(-1)?.payload).toMatchObject({
    payload_type: "api_token_created",
    token_name: "Grafana",
  });
  // Reading the log is what fills this in: it was null when the token was listed before.
  expect((await listed())?.last_used_at).toBe(new Date(now).toISOString());
  const authorization = `Bearer ${token}`;
  // The token counts for the audit log only. Elsewhere it is no sign-in, hence 401 and not 403.
  const others = await service.client().GET("/api_tokens", { headers: { authorization } });
  expect(others.response.status).toBe(401);

  const path = { token_id: made?.id ?? "" };
  // An admin of another organisation gets the same answer as for an id that doesn't exist. The
  // token must survive this attempt, as its own admin revokes it next.
  const stranger = await service.as("user_halden_1").DELETE("/api_tokens/{token_id}", { params: { path } });
  expect(stranger.response.status).toBe(404);
  await admin.DELETE("/api_tokens/{token_id}", { params: { path } });
  expect((await read(token)).response.status).toBe(401);
});

test("members see neither events nor tokens", async () => {
  const member = service.as("user_ben");
  const answers = await Promise.all([
    member.GET("/audit/events"),
    member.GET("/api_tokens"),
    member.POST("/api_tokens", { body: { name: "Mine", scopes: ["audit_read"] } }),
  ]);
  // Whoever is signed in without being an admin gets 403; with neither a person nor a token the
  // answer is 401.
  expect(answers.map(({ response }) => response.status)).toEqual([403, 403, 403]);
  expect((await service.client().GET("/audit/events")).response.status).toBe(401);
});

test("what people do is logged with who did it and from where, and found by type and person", async () => {
  // Signs Ben in through the real login form, since that is what should leave the event. The
  // redirect isn't followed, as only the sign-in matters here.
  await fetch(`${service.address}/auth/login?flow=web`, {
    method: "POST",
    redirect: "manual",
    headers: { origin: service.address },
    body: new URLSearchParams({ user_id: "user_ben" }),
  });
  const admin = service.as("user_ingrid");
  await admin.PATCH("/restrictions/organization", {
    body: { policy: { version: 1, default_access: "read_only", system_overrides: [] } },
  });
  await admin.PATCH("/users/{user_id}", {
    params: { path: { user_id: "user_mila" } },
    body: { role: "admin" },
  });
  // The given query is spread last, so a test can replace the order or the limit of two.
  const newest = async (query: Query) => {
    const { data } = await admin.GET("/audit/events", {
      params: { query: { order: "desc", limit: 2, ...query } },
    });
    return data?.data.map(({ payload }) => payload);
  };
  expect((await newest({ user_id: ["user_ben"] }))?.[0]).toMatchObject({
    payload_type: "signed_in",
    actor: { full_name: "Ben Okafor", korvel_support: false },
    ip_address: "127.0.0.1",
  });
  expect(await newest({})).toMatchObject([
    { payload_type: "member_changed", user_name: "Mila Novak", changes: { role: "admin" } },
    { payload_type: "restrictions_changed", ip_address: "127.0.0.1" },
  ]);
  const created = await admin.POST("/canvas/", { body: { title: "For guests" } });
  const invite = (send_invitation: boolean) =>
    admin.PUT("/canvas/{canvas_id}/permissions", {
      params: { path: { canvas_id: created.data?.data.id ?? "" } },
      body: {
        permissions: [
          {
            grantee_type: "pending_invitation",
            email: "kim@guest.example",
            permission_level: "viewer",
            send_invitation,
          },
        ],
      },
    });
  // The same invitation is saved twice, but only the first asks for it to be sent. One event is
  // expected, directly followed by the older change of Mila's role.
  await invite(true);
  await invite(false);
  expect(await newest({})).toMatchObject([
    { payload_type: "invitation_sent", email: "kim@guest.example" },
    { payload_type: "member_changed" },
  ]);

  const types = ["signed_in", "restrictions_changed"];
  const found = await newest({ event_type: types, user_id: ["user_ingrid"] });
  expect(found?.[0]).toMatchObject({ payload_type: "restrictions_changed" });
});

test("what an admin decides for everybody is told with its outcome", async () => {
  // A day later, `start_time` parts these events from those of earlier tests. The clock then
  // stands still, so the events carry exactly the start time, which must therefore be included.
  now += DAY_MS;
  const admin = service.as("user_ana");
  await admin.PATCH("/organization", { body: { network_mode: "block_all" } });
  const connectors = await admin.GET("/organization/user_connections", {
    params: { query: { first: 1, query: "jira" } },
  });
  const [jira] = connectors.data?.data ?? [];
  if (!jira) throw new Error("Jira is missing");
  const { scope, type, key } = jira;
  await admin.POST("/organization/connection_settings", { body: { scope, type, key, is_enabled: false } });
  const channels = await admin.GET("/integrations/org_connections");
  const slack = channels.data?.data.find(({ data }) => data?.type === "slack");
  const path = { integration_id: slack?.id ?? "" };
  await admin.DELETE("/integrations/org_connections/{integration_id}", { params: { path } });

  const start_time = new Date(now).toISOString();
  const { data } = await admin.GET("/audit/events", { params: { query: { start_time } } });
  expect(data?.data.map(({ payload }) => payload)).toMatchObject([
    { payload_type: "organization_changed", changes: { network_mode: "block_all" } },
    { payload_type: "connector_changed", connector: "jira", is_enabled: false },
    { payload_type: "channel_disconnected", connection_id: slack?.id },
  ]);
});
