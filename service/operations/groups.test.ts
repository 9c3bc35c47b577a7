/*
 * Checks groups through the API of one shared test service: who finds them, what their grants and
 * restrictions do for members, and who may change them. The longest test compares one person's
 * access and policy before, during and after membership, and looks into the store at the end.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { canvases } from "../records/canvases";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("groups are found by name, and those of another organisation stay unseen", async () => {
  const search = async (personId: string) => {
    const { data } = await service
      .as(personId)
      .GET("/groups", { params: { query: { query: "eng", size: 20 } } });
    return data?.data.map(({ name, member_count }) => [name, member_count]);
  };
  expect(await search("user_ben")).toEqual([["Engineering", 12]]);
  expect(await search("user_ana_halden")).toEqual([]);
  const { error } = await service
    .as("user_ana_halden")
    .GET("/groups/{group_id}", { params: { path: { group_id: "group_engineering" } } });
  // The same answer as for a group that doesn't exist, so it doesn't give away that there is one.
  expect(error?.status_code).toBe(404);
});

test("what a group is given reaches its members only", async () => {
  const { data } = await service.as("user_ana").POST("/canvas/", {
    body: {
      title: "On call",
      permissions: [
        { grantee_type: "group", grantee_group_id: "group_engineering", permission_level: "viewer" },
      ],
    },
  });
  const params = { path: { canvas_id: data?.data.id ?? "" } };
  const read = async (personId: string) =>
    (await service.as(personId).GET("/canvas/{canvas_id}", { params })).response.status;
  expect(await read("user_ben")).toBe(200);
  expect(await read("user_mila")).toBe(403);
});

test("a group that goes takes along its restrictions and what was shared with it", async () => {
  const ana = service.as("user_ana");
  // The blanks around the name are there to show that it is trimmed.
  const { data: created } = await ana.POST("/groups", { body: { name: " Night shift ", icon: "🌙" } });
  expect(created?.data).toMatchObject({ name: "Night shift", member_count: 0, members_mutable: true });
  const group_id = created?.data.id ?? "";
  const path = { group_id };
  const { data: canvas } = await ana.POST("/canvas/", {
    body: {
      title: "Rota",
      permissions: [{ grantee_type: "group", grantee_group_id: group_id, permission_level: "editor" }],
    },
  });
  await ana.PATCH("/groups/{group_id}", {
    params: { path },
    body: { policy: { version: 1, default_access: "no_access", system_overrides: [] } },
  });

  // Whoever joins or leaves has the group's rights and restrictions from then on.
  const ofMila = async () => {
    const mila = service.as("user_mila");
    const { response } = await mila.GET("/canvas/{canvas_id}", {
      params: { path: { canvas_id: canvas?.data.id ?? "" } },
    });
    const { data } = await mila.GET("/users/{user_id}/effective_restriction_policy", {
      params: { path: { user_id: "user_mila" } },
    });
    return [response.status, data?.data?.default_access.value];
  };
  const add = () =>
    ana.POST("/groups/{group_id}/members", { params: { path }, body: { user_id: "user_mila" } });
  // Taken when the group already has its canvas and its policy but not Mila, so it is the state
  // she has to return to.
  const before = await ofMila();
  await add();
  expect(await ofMila()).toEqual([200, "no_access"]);
  await ana.DELETE("/groups/{group_id}/members/{user_id}", {
    params: { path: { group_id, user_id: "user_mila" } },
  });
  expect(await ofMila()).toEqual(before);
  // Mila joins again so that this time the deletion of the group, not her leaving it, has to undo
  // everything.
  await add();
  await ana.DELETE("/groups/{group_id}", { params: { path } });
  expect(await ofMila()).toEqual(before);
  // Only the creator's grant is left: the group's grant is gone from the record itself, not merely
  // without effect.
  expect(canvases(service.store).get(canvas?.data.id ?? "")?.grants).toHaveLength(1);
});

// One case for each refusal: somebody who isn't an admin, a group kept by a directory, and a group
// of another organisation. The last user has to be an admin, as that check comes before the
// lookup.
test.each([
  ["user_ben", "group_design", 403],
  ["user_ana", "group_everyone_berlin", 409],
  ["user_halden_1", "group_design", 404],
])("%s can neither change the members of %s nor delete it", async (personId, group_id, status) => {
  const client = service.as(personId);
  const params = { path: { group_id } };
  // Both calls have to fail in every case, so the groups come out unchanged.
  const added = await client.POST("/groups/{group_id}/members", { params, body: { user_id: personId } });
  const deleted = await client.DELETE("/groups/{group_id}", { params });
  expect([added.response.status, deleted.response.status]).toEqual([status, status]);
});
