import { afterAll, beforeAll, expect, test } from "vitest";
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
