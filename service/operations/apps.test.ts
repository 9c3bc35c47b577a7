/*
 * Checks over the service's API who may reach apps and the tables behind them, which limits rows
 * keep to, and how a change made from an outdated state is refused. The helpers name a person, a
 * table and the app through which it is opened, since rights come from the store or from the app's
 * binding to it. The tests share one service and run in order, so a rule changed in one holds in
 * the next until it is set back.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { DataStoreRow } from "@/api/types";
import { dataRows } from "../records/data-stores";
import { startTestService, type TestService } from "../testing";

const COUNTDOWN = "app_launchcountdown";
const HELPERS = "app_launchhelpers";
const STORE = "store_launch";
const STEPS = { store_id: STORE, table_id: "table_launchsteps" };
const HELPER_LIST = { store_id: STORE, table_id: "table_launchhelpers" };
const WISHES = { store_id: STORE, table_id: "table_launchwishes" };

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

// Ana owns the store, Ben may change it, Freya may read it. Mila has it only through apps.
const as = (name: string) => service.as(`user_${name}`);
type Table = typeof STEPS;
/**
 * Gives the page of rows, or the status as a number when the request was refused, so one `expect`
 * can check either.
 */
const rowsOf = async (name: string, path: Table, app_id: string, more: object = {}) => {
  const params = { path, query: { app_id, ...more } };
  const { data, response } = await as(name).GET("/data_stores/{store_id}/tables/{table_id}/rows", { params });
  return data?.data ?? response.status;
};
const add = (name: string, path: Table, app_id: string, body: { data: object; idempotency_key?: string }) =>
  as(name).POST("/data_stores/{store_id}/tables/{table_id}/rows", {
    params: { path, query: { app_id } },
    body: { ...body, data: { ...body.data } },
  });
/**
 * Always asks as Mila, so a new token can't come from another person asking.
 */
const token = async (app_id: string) => {
  const { data } = await as("mila").GET("/apps/{app_id}/runtime-state", { params: { path: { app_id } } });
  return data?.data.token;
};
const setAccess = (name: string, binding_id: string, access: "inherit" | "read" | "read_write") =>
  as(name).PATCH("/data_stores/{store_id}/bindings/{binding_id}", {
    params: { path: { store_id: STORE, binding_id } },
    body: { access },
  });
const setRules = (name: string, path: Table, body: object) =>
  as(name).PATCH("/data_stores/{store_id}/tables/{table_id}", { params: { path }, body });

test("Everybody opens the apps of their organisation, and nobody those of another", async () => {
  const list = async (person: string, ownership?: "owned" | "shared") => {
    const { data } = await service.as(person).GET("/apps", { params: { query: { ownership } } });
    return data?.data.map(({ id }) => id);
  };
  expect(await list("user_mila", "owned")).toEqual(["app_tideclock"]);
  expect(await list("user_mila", "shared")).toEqual([HELPERS, COUNTDOWN]);
  expect(await list("user_halden_1")).toEqual([]);
  const stranger = service.as("user_halden_1");
  const params = { path: { app_id: COUNTDOWN } };
  // 404 rather than 403: the answer doesn't tell a stranger that the app exists.
  for (const path of ["/apps/{app_id}", "/apps/{app_id}/preview-url", "/data_stores/app/{app_id}"] as const) {
    expect((await stranger.GET(path, { params })).response.status).toBe(404);
  }
});

test("What people may do with a table follows from the store, or from the app that they opened", async () => {
  const accessOf = async (name: string, path: Table, app_id: string) => {
    const params = { path, query: { app_id } };
    const { data } = await as(name).GET("/data_stores/{store_id}/tables/{table_id}/access", { params });
    const { can_read, can_write, through_binding } = data?.data ?? {};
    return [can_read, can_write, through_binding];
  };
  // In order: may read, may write, and whether that comes through the app. Ben's own right from
  // the store goes before the binding, so his last value is false.
  expect(await accessOf("mila", STEPS, COUNTDOWN)).toEqual([true, false, true]);
  expect(await accessOf("mila", HELPER_LIST, HELPERS)).toEqual([true, true, true]);
  expect(await accessOf("ben", STEPS, COUNTDOWN)).toEqual([true, true, false]);
  expect(
    (await add("mila", STEPS, COUNTDOWN, { data: { title: "Cake", done: false } })).response.status,
  ).toBe(403);

  // With `inherit` the app lends no rights of its own: Mila, who has none in the store, is shut
  // out, while Freya still reads by hers.
  await setAccess("ana", "binding_launchcountdown", "inherit");
  expect(await rowsOf("mila", STEPS, COUNTDOWN)).toBe(403);
  expect(await rowsOf("freya", STEPS, COUNTDOWN)).toMatchObject({ next_cursor: null });
  // Set back to `read`, from which the test of tokens starts.
  await setAccess("ana", "binding_launchcountdown", "read");
  // An app that isn't bound to the store opens none of it.
  expect(await rowsOf("ana", STEPS, "app_tideclock")).toBe(404);
});

test("A table of which each sees their own rows gives nobody another's", async () => {
  for (const name of ["ana", "leila"]) {
    // `toMatchObject` wants arrays of the same length, so exactly one row may come back, even for
    // Ana, who owns the store.
    const found = await rowsOf(name, WISHES, HELPERS);
    expect(found).toMatchObject({ rows: [{ user: { id: `user_${name}` } }] });
  }
  // Leila reads her row so that its id is known; Ana then asks for it directly, past the list.
  const [hidden] = ((await rowsOf("leila", WISHES, HELPERS)) as { rows: DataStoreRow[] }).rows;
  const path = { ...WISHES, row_id: hidden?.id ?? "" };
  const params = { path, query: { app_id: HELPERS } };
  const address = "/data_stores/{store_id}/tables/{table_id}/rows/{row_id}";
  expect((await as("ana").GET(address, { params })).response.status).toBe(404);
  expect((await as("ana").DELETE(address, { params })).response.status).toBe(404);
});

test("A repeated request adds one row, and nobody adds more than the table takes", async () => {
  // The key makes both requests one: the second is answered with the row of the first. Without a
  // key, the same data counts as another row and meets the limit.
  const row = { data: { post: "Coffee" }, idempotency_key: "first" };
  const first = await add("mila", HELPER_LIST, HELPERS, row);
  const again = await add("mila", HELPER_LIST, HELPERS, row);
  expect(again.data?.data.id).toBe(first.data?.data.id);
  const more = await add("mila", HELPER_LIST, HELPERS, { data: { post: "Coffee" } });
  expect(more.error).toMatchObject({ status_code: 409, code: "row_limit" });

  const save = (post: string) =>
    as("mila").PUT("/data_stores/{store_id}/tables/{table_id}/own-row", {
      params: { path: HELPER_LIST, query: { app_id: HELPERS } },
      body: { data: { post } },
    });
  // Saving one's own row changes the one that is there, hence the same id and version 2, and the
  // row limit doesn't stand in the way.
  expect((await save("Status page")).data?.data).toMatchObject({ id: first.data?.data.id, version: 2 });
  expect((await save("Bar")).error).toMatchObject({ code: "invalid_row", data: { pointer: "/post" } });
  await setRules("ana", HELPER_LIST, { closed: true });
  expect((await save("Coffee")).error).toMatchObject({ code: "table_closed" });
  await setRules("ana", HELPER_LIST, { closed: false });
});

test("An app that adds without end fills its table, not the service", async () => {
  // Lifts the limit per person, so that what stops Mila below is the table's own.
  await setRules("ana", WISHES, { closed: false, max_rows_per_person: null });
  // Such as a drawing.
  const points = Array.from({ length: 15_000 }, (_, place) => [place % 900, 250]);
  expect((await add("mila", WISHES, HELPERS, { data: { points } })).data?.data.data).toEqual({ points });
  // Arrays nested 200 deep: far smaller than the 15,000 points, but refused all the same.
  const deep = JSON.parse(`{"text":${"[".repeat(200)}${"]".repeat(200)}}`);
  expect((await add("mila", WISHES, HELPERS, { data: deep })).error).toMatchObject({ code: "invalid_row" });

  const [row] = dataRows(service.store).list(WISHES.table_id);
  if (!row) throw new Error("The table has no rows");
  // Put straight into the store: the row holds little but states a size of 99,999,000, so the
  // table counts as nearly full without so much being sent.
  const large = dataRows(service.store).put({ ...row, id: "row_large", size: 99_999_000 });
  const more = { data: { text: "A band" } };
  expect((await add("mila", WISHES, HELPERS, more)).error).toMatchObject({ code: "table_full" });
  // Once it is gone the same request passes, so only that size had stood in the way.
  dataRows(service.store).remove(large);
  expect((await add("mila", WISHES, HELPERS, more)).response.status).toBe(200);
});

test("A change of a row that somebody else has changed meanwhile is refused", async () => {
  // Everybody below sends the version read here. Ben's change raises it, so Ana's comes too late,
  // though she owns the store.
  const { rows } = (await rowsOf("ben", STEPS, COUNTDOWN, { limit: 1 })) as { rows: DataStoreRow[] };
  const { id: row_id = "", data = {}, version = 0 } = rows[0] ?? {};
  const change = (name: string) =>
    as(name).PUT("/data_stores/{store_id}/tables/{table_id}/rows/{row_id}", {
      params: { path: { ...STEPS, row_id }, query: { app_id: COUNTDOWN } },
      body: { data: { ...data, done: false }, version },
    });
  expect((await change("freya")).response.status).toBe(403);
  // `user` stays the one whose row it is; `editor` names who changed it last.
  expect((await change("ben")).data?.data).toMatchObject({
    version: version + 1,
    user: { id: "user_ana" },
    editor: { id: "user_ben" },
  });
  expect((await change("ana")).error).toMatchObject({ status_code: 409, code: "version_conflict" });
});

test("Long tables come in pages that hold each row once, while others add rows", async () => {
  const seen: string[] = [];
  let cursor: string | undefined;
  do {
    const found = await rowsOf("ana", STEPS, COUNTDOWN, { limit: 2, cursor });
    const { rows, next_cursor } = found as { rows: DataStoreRow[]; next_cursor: string | null };
    seen.push(...rows.map(({ id }) => id));
    cursor = next_cursor ?? undefined;
    // Runs once, after the first page, while the cursor to the second is still to be used.
    if (seen.length === 2) await add("ana", STEPS, COUNTDOWN, { data: { title: "Flags", done: false } });
  } while (cursor);
  // A lost row would make the list too short, and a repeated one would make the set smaller than
  // the list.
  expect(seen).toHaveLength(4);
  expect(new Set(seen).size).toBe(4);
});

test("Whatever changes an app's data or rules gives it another token, and only owners change them", async () => {
  // The first two pairs return to where they began, yet each step has to give a new token: five
  // changes and the token from before make six. The store's permissions must still be at revision
  // 1, so no earlier test may replace them.
  const changes = [
    () => setAccess("ana", "binding_launchcountdown", "inherit"),
    () => setAccess("ana", "binding_launchcountdown", "read"),
    () => setRules("ana", STEPS, { read_scope: "own" }),
    () => setRules("ana", STEPS, { read_scope: "all" }),
    () =>
      as("ana").PUT("/data_stores/{store_id}/permissions", {
        params: { path: { store_id: STORE } },
        body: { expected_revision: 1, permissions: [] },
      }),
  ];
  const tokens = new Set([await token(COUNTDOWN)]);
  for (const change of changes) {
    expect((await change()).response.status).toBe(200);
    tokens.add(await token(COUNTDOWN));
  }
  expect(tokens.size).toBe(changes.length + 1);
  expect((await setAccess("mila", "binding_launchcountdown", "read_write")).response.status).toBe(403);
  expect((await setRules("ben", STEPS, { closed: true })).response.status).toBe(403);
});

test("A list of who may change an app replaces only the one that it was made from", async () => {
  const params = { path: { app_id: HELPERS } };
  const grant = { grantee_type: "user", grantee_user_id: "user_mila", permission_level: "editor" } as const;
  const replace = (name: string, expected_revision: number, permissions = [grant]) =>
    as(name).PUT("/apps/{app_id}/permissions", { params, body: { expected_revision, permissions } });
  // Refused although the revision is right: Mila would be giving the right to herself.
  expect((await replace("mila", 1)).response.status).toBe(403);
  const { data } = await replace("ben", 1);
  // Ben sent only Mila's grant and is still the owner.
  expect(data?.data).toMatchObject({ your_level: "owner", permissions_revision: 2 });
  expect(data?.data.grantees).toHaveLength(2);
  expect((await replace("ben", 1)).error).toMatchObject({ status_code: 409, code: "revision_conflict" });
  // Apps stay within the organisation.
  const outsider = { ...grant, grantee_type: "public" } as unknown as typeof grant;
  // Revision 2 is current by now, so the refusal comes from the kind of grantee.
  expect((await replace("ben", 2, [outsider])).response.status).toBe(422);
});

test("A pinned app stands in the sidebar", async () => {
  const { data } = await as("mila").POST("/users/me/pinned-items", {
    body: { item_type: "app", item_id: COUNTDOWN },
  });
  // Only the id was sent; the name comes from the app.
  expect(data?.data.item).toMatchObject({ id: COUNTDOWN, name: "Launch countdown" });
});
