/*
 * Follows secrets of one organisation from being added, through policies that open them to
 * commands, to replacement and deletion, and checks what answers, audit events and files reveal.
 * The tests share one service, one clock and the variable with the opened policy, and they must
 * run in order: later ones use the secrets added by the first two and the policy set by the
 * second. Helpers take secrets as a sandbox command would, without running one.
 */
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import type { SystemRestriction } from "@/api/types";
import { createClock } from "@/shared/clock";
import { MINUTE_MS } from "@/shared/durations";
import { type ChatRecord, chats, newChat } from "../records/chats";
import { groups, newGroup } from "../records/groups";
import { people } from "../records/people";
import { storePolicy } from "../records/restrictions";
import { type SecretUse, takeSecretVariables } from "../sandbox/secret-variables";
import { HALDEN } from "../seeds/halden";
import { startTestService, type TestService } from "../testing";

/**
 * Has outer blanks, an equals sign, a letter beyond ASCII and a line break, all of which must
 * reach the command unchanged. The tests look for "s3cret" wherever the value must not appear.
 */
const VALUE = "  s3cret-väl=ue\nsecond line ";
let service: TestService;
let now = Date.parse("2027-03-02T10:00:00.000Z");
/** What the restrictions say of secrets. */
let opened: SystemRestriction;

beforeAll(async () => {
  // The clock reads the variable at each call, so a test moves time on by changing it.
  service = await startTestService({ clock: createClock(() => now) });
});
afterAll(() => service.stop());

const admin = () => service.as("user_halden_1");
const pathOf = (id: string) => ({ params: { path: { secret_id: id } } });

async function listed() {
  return (await admin().GET("/organization/secrets")).data?.data.secrets ?? [];
}

/**
 * Without a secret of that name the id is empty; the deletion test relies on this.
 */
async function idOf(name: string): Promise<string> {
  return (await listed()).find((secret) => secret.name === name)?.id ?? "";
}

function add(name: string, value = VALUE) {
  return admin().POST("/organization/secrets", { body: { name, value, description: null } });
}

/**
 * The chat is made up on the spot and never stored, for tests in which only the person's policy
 * matters.
 */
function taken(use: SecretUse = { toolName: "terminal" }) {
  return takenIn(newChat({ canvas_id: "memo_elsewhere", creator_id: "user_halden_1", created_at: "" }), use)
    ?.variables;
}

function takenIn(chat: ChatRecord, use: SecretUse = { toolName: "terminal" }) {
  const person = people(service.store).get("user_halden_1");
  return person && takeSecretVariables(service, person, chat, use);
}

/**
 * Writes the policy straight into the store under the organisation's id. Called with nothing, it
 * gives full access by default and says nothing about secrets.
 */
function restrict(...system_overrides: SystemRestriction[]) {
  storePolicy(service.store, HALDEN, { version: 1, default_access: "full_access", system_overrides });
}

test("a value is kept where nobody reads it, and never answered or told", async () => {
  expect((await add("PAYMENTS_KEY")).response.status).toBe(200);
  // The name is taken now, so the same request is refused the second time. A value of blanks and
  // one of 20,000 characters are refused, too.
  expect((await add("PAYMENTS_KEY")).error?.detail).toBe("There is a secret named PAYMENTS_KEY already");
  expect((await add("EMPTY", "  ")).response.status).toBe(422);
  expect((await add("LONG", "x".repeat(20_000))).response.status).toBe(422);
  // Asks for the newest event only. It is still the creation, so the three refused requests after
  // it left no newer one.
  const events = await admin().GET("/audit/events", { params: { query: { order: "desc", limit: 1 } } });
  expect(events.data?.data[0]?.payload).toMatchObject({
    payload_type: "secret_created",
    secret_name: "PAYMENTS_KEY",
  });
  expect(JSON.stringify([events.data, await listed()])).not.toContain("s3cret");
  const stored = readdirSync(service.dataFolder).filter((name) => name.includes("."));
  // Makes sure that the loop below has files to look through, as it would pass on an empty list.
  expect(stored).toContain("encryption.key");
  for (const name of stored) {
    // Searches the raw bytes, so the check doesn't depend on the format of a file.
    expect(readFileSync(join(service.dataFolder, name)).includes("s3cret")).toBe(false);
  }
});

test("commands are given those secrets that a policy opens, and each use counts", async () => {
  await add("OTHER_KEY");
  // Without any policy no secret is given out. The next step shows that full access by default
  // doesn't open them either: a policy has to speak of secrets.
  expect(taken()).toEqual({});
  restrict();
  expect(taken()).toEqual({});
  const one = {
    resource_type: "secret",
    resource_id: await idOf("PAYMENTS_KEY"),
    access: "full_access",
  } as const;
  // Closed in general and open for one id. It is kept outside this test because the next one sets
  // other policies and has to put this one back.
  opened = { system: "secrets", access: "no_access", resource_overrides: [one] };
  restrict(opened);
  // Moves the clock from 10:00 to 10:01, the time expected below as the last access.
  now += MINUTE_MS;
  expect(taken()).toEqual({ PAYMENTS_KEY: VALUE });
  const used = (await listed()).map(({ name, access_count, last_accessed_at }) => [
    name,
    access_count,
    last_accessed_at,
  ]);
  // The count is 1, although secrets were asked for three times: the two attempts that yielded
  // nothing don't count. The secret that stayed closed has neither a count nor a time.
  expect(used).toEqual([
    ["OTHER_KEY", 0, null],
    ["PAYMENTS_KEY", 1, "2027-03-02T10:01:00.000Z"],
  ]);
  const query = { event_type: ["secret_accessed"], secret_id: one.resource_id };
  const uses = await admin().GET("/audit/events", { params: { query } });
  expect(uses.data?.data.map(({ payload }) => payload.tool_name)).toEqual(["terminal"]);

  // The value stands in the command itself, and the audit log must show the secret's name in its
  // place. The two blanks before it and the one after it remain, so the value is matched without
  // its outer blanks.
  taken({ toolName: "bash", line: `./pay.sh "${VALUE}" --now` });
  const latest = await admin().GET("/audit/events", {
    params: { query: { ...query, order: "desc", limit: 1 } },
  });
  expect(latest.data?.data[0]?.payload.arguments).toEqual({
    command: './pay.sh "  $PAYMENTS_KEY " --now',
  });
});

test("a colleague who may not have a secret gets it by no file that others run", async () => {
  const { store } = service;
  const owner = service.as("user_halden_1");
  const group = newGroup("group_payers", HALDEN, "Payers");
  // Only the first person is in the group whose policy opens all secrets. The second may edit the
  // canvas but has no right to them.
  groups(store).put({ ...group, member_ids: ["user_halden_1"] });
  const secrets = { system: "secrets", access: "full_access" as const, resource_overrides: [] };
  restrict();
  storePolicy(store, group.id, { version: 1, default_access: "full_access", system_overrides: [secrets] });
  const permissions = [
    { grantee_type: "user" as const, grantee_user_id: "user_halden_2", permission_level: "editor" as const },
  ];
  const { data } = await owner.POST("/canvas/", { body: { title: "Payments", permissions } });
  const canvas_id = data?.data.id ?? "";
  const created = { canvas_id, creator_id: "user_halden_1", created_at: "2027-03-02T10:00:00.000Z" };
  // Two chats on the same canvas that differ only in being shared.
  const own = chats(store).put(newChat(created));
  const shared = chats(store).put(newChat({ ...created, is_shared: true }));
  const names = (chat: ChatRecord) => Object.keys(takenIn(chat)?.variables ?? {});
  // In the owner's own chat both secrets are given. In the shared one they are withheld and named,
  // because the second person can take part there.
  expect(names(own)).toEqual(["PAYMENTS_KEY", "OTHER_KEY"]);
  expect(takenIn(shared)).toEqual({ variables: {}, withheld: ["PAYMENTS_KEY", "OTHER_KEY"] });
  // What they left there stays when the chat is taken back.
  expect(names({ ...shared, is_shared: false, folder_user_ids: ["user_halden_2"] })).toEqual([]);

  // Once both people are in the group, both may have the secrets, and the shared chat is given
  // them again.
  groups(store).patch(group.id, { member_ids: ["user_halden_1", "user_halden_2"] });
  expect(names(shared)).toEqual(["PAYMENTS_KEY", "OTHER_KEY"]);
  // Takes the group's rights away and restores the earlier policy, on which the next test relies.
  groups(store).remove(group.id);
  restrict(opened);
});

test("a replaced value holds from the next use on, a deleted secret is gone", async () => {
  const id = await idOf("PAYMENTS_KEY");
  await admin().POST("/organization/secrets/{secret_id}/rotate", { ...pathOf(id), body: { value: "new" } });
  // Changing the description after the value must leave the new value in place, as the next check
  // shows.
  await admin().PATCH("/organization/secrets/{secret_id}", { ...pathOf(id), body: { description: "Pays" } });
  // The other secret exists, too, but the restored policy opens this one only.
  expect(taken()).toEqual({ PAYMENTS_KEY: "new" });
  expect((await listed()).find((secret) => secret.id === id)).toMatchObject({
    description: "Pays",
    value_updated_at: new Date(now).toISOString(),
  });
  await admin().DELETE("/organization/secrets/{secret_id}", pathOf(id));
  // The policy still names the id of the deleted secret. That must neither fail nor yield a
  // variable.
  expect(taken()).toEqual({});
  expect(await idOf("PAYMENTS_KEY")).toBe("");
});

test("members and other organisations reach no secret", async () => {
  const id = await idOf("OTHER_KEY");
  expect((await service.as("user_ben").GET("/organization/secrets")).response.status).toBe(403);
  const remove = (personId: string) =>
    service.as(personId).DELETE("/organization/secrets/{secret_id}", pathOf(id));
  expect((await remove("user_ben")).response.status).toBe(403);
  // This person gets past the check for admins, unlike the one before, but the id belongs to
  // another organisation and is answered as unknown.
  expect((await remove("user_ana")).response.status).toBe(404);
  // The secret is still there under the same id, so the refused requests removed nothing.
  expect(await idOf("OTHER_KEY")).toBe(id);
});
