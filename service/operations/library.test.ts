/*
 * Opens, lists and changes canvases and folders as several people, and once without signing in, to
 * check what each of them gets to see. It builds on the seeded library and on one service for all
 * tests, so what a test adds stays there for the next. The list test expects the seeded order and
 * therefore stands before the one that creates a canvas.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { LAUNCH_PLAN, PRESS_KIT, SALARY_REVIEW } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * Spread into a request, so that a body or a query can be added beside the path.
 */
const canvas = (id: string) => ({ params: { path: { canvas_id: id } } });

// What is expected is either the type of the answer or the code of the error. The press kit opens
// for outsiders and for those who aren't signed in, but as "shared" instead of "detailed". An id
// that doesn't exist and a canvas that is closed give different codes.
test.each([
  ["user_ben", LAUNCH_PLAN, "detailed"],
  ["user_ben", SALARY_REVIEW, "canvas_access_not_allowed"],
  ["user_ana", SALARY_REVIEW, "detailed"],
  ["user_ben", "memo_00000000000000000000000000", "not_found"],
  ["user_ana_halden", LAUNCH_PLAN, "canvas_access_not_allowed"],
  ["user_ana_halden", PRESS_KIT, "shared"],
  [undefined, PRESS_KIT, "shared"],
  [undefined, LAUNCH_PLAN, "canvas_access_not_allowed"],
])("%s opening %s gets %s", async (personId, id, expected) => {
  const client = personId ? service.as(personId) : service.client();
  const { data, error } = await client.GET("/canvas/{canvas_id}", canvas(id));
  expect(data?.data.type ?? error?.code).toBe(expected);
});

test("a canvas comes with its text unless that is left out", async () => {
  const read = async (query: { with_text?: boolean }) => {
    const params = { ...canvas(PRESS_KIT).params, query };
    return (await service.as("user_ben").GET("/canvas/{canvas_id}", { params })).data?.data;
  };
  const whole = await read({});
  // Makes sure that there is a text at all, or the comparisons below would also pass for an empty
  // canvas.
  expect(whole?.content).toMatch(/\w/);
  expect(await read({ with_text: true })).toEqual(whole);
  const withoutText = await read({ with_text: false });
  // toEqual takes a missing field and an undefined one as the same, so this asks that the two
  // texts are gone and all the rest is unchanged.
  expect(withoutText).toEqual({ ...whole, content: undefined, effective_content: undefined });
});

test("a list shows only canvases that one may open, the last edited first", async () => {
  const { data } = await service.as("user_ben").GET("/canvas/");
  const titles = data?.data.map(({ title }) => title);
  // Only the first two are pinned down, which is enough to show the order.
  expect(titles?.slice(0, 2)).toEqual(["Launch plan", "Hiring loop"]);
  expect(titles).not.toContain("Salary review");
});

test("a new canvas is its creator's alone, with a chat, and others can't rename it", async () => {
  const ben = service.as("user_ben");
  const { data } = await ben.POST("/canvas/", { body: { title: "Draft" } });
  const id = data?.data.id ?? "";
  expect(data?.data).toMatchObject({ current_permission_level: "owner", default_chat: { canvas_id: id } });
  const renamed = await ben.PATCH("/canvas/{canvas_id}", { ...canvas(id), body: { title: "Plan" } });
  expect(renamed.data?.data.title).toBe("Plan");
  // Ana is an admin who may open the salary review above, yet that gives her no right to a canvas
  // that is Ben's alone.
  const byAna = await service
    .as("user_ana")
    .PATCH("/canvas/{canvas_id}", { ...canvas(id), body: { title: "Mine" } });
  expect(byAna.error?.code).toBe("canvas_access_not_allowed");
});

test("asking for access twice leaves one request, which opens nothing by itself", async () => {
  const request = { ...canvas(SALARY_REVIEW), body: { permission_level: "viewer" as const } };
  const ben = service.as("user_ben");
  await ben.POST("/canvas/{canvas_id}/request_access", request);
  expect((await ben.POST("/canvas/{canvas_id}/request_access", request)).error).toBeUndefined();
  const { data } = await service.as("user_ana").GET("/canvas/{canvas_id}", canvas(SALARY_REVIEW));
  const requests = data?.data.permissions?.filter((entry) => entry.grantee_type === "request_access");
  // The length of the list counts here as well: a second entry from the repeated request would
  // fail.
  expect(requests).toMatchObject([{ grantee_user: { id: "user_ben" }, permission_level: "viewer" }]);
  // Ben still gets the refusal he would have had without asking.
  expect((await ben.GET("/canvas/{canvas_id}", canvas(SALARY_REVIEW))).error?.code).toBe(
    "canvas_access_not_allowed",
  );
});

test("a folder that one may not open hides its name but keeps the tree whole", async () => {
  const names = async (personId: string) => {
    const { data } = await service.as(personId).GET("/folders");
    // A restricted folder is shown by its id in brackets, which tells it apart from one whose name
    // is given.
    return data?.data.map(({ id, name, type }) => (type === "restricted" ? `(${id})` : name));
  };
  // Matches "(folder_board)" by its id as well as "Board" by its name, so the folder is found
  // whether or not its name is hidden.
  const board = (list: (string | undefined)[] | undefined) =>
    list?.filter((name) => /board|papers/i.test(name ?? ""));
  // Ben gets the closed folder without its name, next to Papers, which he may open. Mila may open
  // neither and isn't told that there is a closed one.
  expect(board(await names("user_ben"))).toEqual(["(folder_board)", "Papers"]);
  expect(board(await names("user_ana"))).toEqual(["Board", "Papers"]);
  expect(await names("user_mila")).toContain("Product");
  expect(board(await names("user_mila"))).toEqual([]);
  expect(await names("user_ana_halden")).not.toContain("Product");
});

test("a folder never moves into one of its own", async () => {
  // Interviews lies within Product, so the move would make a ring that hangs from no other folder.
  const { error } = await service.as("user_ana").PATCH("/folders/{folder_id}", {
    params: { path: { folder_id: "folder_product" } },
    body: { parent_id: "folder_interviews" },
  });
  expect(error).toMatchObject({ status_code: 409, detail: "A folder can't be moved into itself" });
});
