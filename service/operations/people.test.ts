/*
 * Exercises the people operations over HTTP-like calls, each made as a named person through
 * service.as. One service is started before the tests and shared by them, so what a test changes
 * in the store stays for those after it. Organisation limits, paging, sorting, searching and the
 * refusals for admins and synced names are checked by what the answers hold. One test reads time
 * zones straight from the store instead.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { organizations } from "../records/organizations";
import { people, timeZoneFor } from "../records/people";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("two thousand people come page by page, each exactly once", async () => {
  const halden = service.as("user_ana_halden");
  const seen: string[] = [];
  let after: string | undefined;
  // Each round passes on the cursor of the one before, at 200 people a page: ten full pages and an
  // eleventh with one person make 2001. A failed request leaves after undefined, which ends the
  // loop, and the length then gives it away.
  do {
    const { data } = await halden.GET("/users", { params: { query: { size: 200, after } } });
    seen.push(...(data?.data.map(({ id }) => id) ?? []));
    after = data?.page_info.has_next_page ? (data.page_info.end_cursor ?? undefined) : undefined;
  } while (after);
  expect(seen).toHaveLength(2001);
  // The length alone would not notice one person repeated and another skipped; the set does.
  expect(new Set(seen).size).toBe(2001);
});

test.each([
  ["ana r", ["Ana Ruiz"]],
  ["LEILA", ["Leïla Benali"]],
  ["connor", ["Liam O'Connor"]],
  ["peter.novotny@", ["Peter Novotný"]],
  ["nobody", []],
])("searching for %j finds %j", async (query, expected) => {
  const { data } = await service.as("user_ben").GET("/users", { params: { query: { query } } });
  expect(data?.data.map((person) => person.full_name)).toEqual(expected);
});

test("a sorted list stays sorted from page to page", async () => {
  const halden = service.as("user_ana_halden");
  // The second request repeats the same sorting, because a cursor marks a place in the sorted
  // list.
  const query = { sort_by: "full_name", sort_direction: "desc", size: 3 } as const;
  const first = await halden.GET("/users", { params: { query } });
  const after = first.data?.page_info.end_cursor ?? undefined;
  const second = await halden.GET("/users", { params: { query: { ...query, after } } });
  const names = [...(first.data?.data ?? []), ...(second.data?.data ?? [])].map(
    ({ full_name }) => full_name ?? "",
  );
  expect(names).toHaveLength(6);
  expect(names).toEqual(names.toSorted((a, b) => b.localeCompare(a)));
  expect(names[0]).toMatch(/^Mona/);
});

test("people of another organisation stay unseen, and unknown ids are left out", async () => {
  // One colleague, one person of another organisation and one id that nobody has: the last two
  // drop out alike, without an error.
  const ids = ["user_ben", "user_halden_1", "user_nobody"];
  const { data } = await service.as("user_ana").POST("/users/by_ids", { body: { user_ids: ids } });
  expect(data?.data.map(({ id }) => id)).toEqual(["user_ben"]);
});

test("who has no time zone of their own has the organisation's", () => {
  const { store } = service;
  organizations(store).patch("org_northwind", { default_timezone: "Asia/Tokyo" });
  // Works on a copy of Ben with another time zone, so the stored record stays as it was.
  const zoneWith = (timezone: string | null) => {
    const person = people(store).get("user_ben");
    return timeZoneFor(store, person && { ...person, timezone });
  };
  // A zone that doesn't exist counts like none at all: "Nowhere" gives the organisation's
  // Asia/Tokyo, just as null does.
  expect(["Europe/Oslo", null, "Nowhere"].map(zoneWith)).toEqual(["Europe/Oslo", "Asia/Tokyo", "Asia/Tokyo"]);
  expect(timeZoneFor(store, undefined)).toBe("utc");
});

test("a request changes only what it may name", async () => {
  // The cast gets role and organization_id past the type checker, so that the request really
  // carries them; the answer must show neither taken over.
  const body = { title: "Writer", role: "admin", organization_id: "org_halden" } as { title: string };
  const { data } = await service.as("user_mila").PATCH("/users/me", { body });
  expect(data?.data).toMatchObject({ title: "Writer", role: "member", organization_id: "org_northwind" });
});

test("only admins change members, and the last admin stays one", async () => {
  const change = (as: string, id: string, role: "admin" | "member") =>
    service.as(as).PATCH("/users/{user_id}", { params: { path: { user_id: id } }, body: { role } });
  expect((await change("user_ben", "user_ben", "admin")).response.status).toBe(403);
  // The bot is answered with 404 although Ana is an admin, since updateUser takes only people of
  // type "user".
  expect((await change("user_ana", "user_bot_triage", "admin")).response.status).toBe(404);
  // This has to come before the next line: with Ingrid a member, Ana is the only active admin
  // left, and her own step down is refused.
  expect((await change("user_ana", "user_ingrid", "member")).data?.data.role).toBe("member");
  expect((await change("user_ana", "user_ana", "member")).error?.detail).toContain("at least one admin");
});

test("names that the directory keeps in step can't be changed by anybody, and blanks are no name", async () => {
  const body = { first_name: "Inga" };
  const own = await service.as("user_ingrid").PATCH("/users/me", { body });
  const path = { user_id: "user_ingrid" };
  const byAdmin = await service.as("user_ana").PATCH("/users/{user_id}", { params: { path }, body });
  // Both routes refuse with 409: being an admin doesn't get round the directory.
  expect([own.response.status, byAdmin.response.status]).toEqual([409, 409]);
  // A description isn't among the synced fields, so the same person may still change it, and the
  // first name is still the old one.
  const rest = await service.as("user_ingrid").PATCH("/users/me", { body: { description: "Keeps order" } });
  expect(rest.data?.data).toMatchObject({ first_name: "Ingrid", description: "Keeps order" });
  const blank = await service.as("user_mila").PATCH("/users/me", { body: { first_name: " " } });
  // A first name of one space adds nothing to the full name, not even a gap before "Novak".
  expect(blank.data?.data.full_name).toBe("Novak");
});

test("colleagues see by what names somebody goes in outside tools", async () => {
  const params = { path: { user_id: "user_ben" } };
  const read = (personId: string) => service.as(personId).GET("/users/{user_id}/identities", { params });
  const { data } = await read("user_mila");
  expect(data?.data.map(({ provider, handle }) => [provider, handle])).toEqual([
    ["slack", "ben"],
    ["github", "@ben-okafor"],
  ]);
  // Somebody of another organisation gets 404, the same answer as for a person who doesn't exist.
  expect((await read("user_ana_halden")).response.status).toBe(404);
});
