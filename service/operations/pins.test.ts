/*
 * Checks pinned items and the recently viewed list through the service's own routes. The tests
 * share one service and its seeded library, so expected lists begin with the pins that are there
 * from the start.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { HIRING_LOOP, LAUNCH_PLAN, PRESS_KIT, SALARY_REVIEW, WEEKLY_SYNC } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * A failed request reads as an empty list here, so a test that expects items notices it.
 */
async function pinned(personId: string) {
  const { data } = await service.as(personId).GET("/users/me/pinned-items");
  return data?.data ?? [];
}

test("a pin goes to the end, is there once, and only its owner can remove it", async () => {
  const ben = service.as("user_ben");
  const body = { item_type: "folder", item_id: "folder_product" } as const;
  const first = await ben.POST("/users/me/pinned-items", { body });
  const second = await ben.POST("/users/me/pinned-items", { body });
  const id = first.data?.data.id ?? "";
  // Pinning the same folder again answers the pin that is there already, with its id, instead of
  // making a second one.
  expect(second.data?.data.id).toBe(id);
  const items = await pinned("user_ben");
  expect(items.map(({ item_id }) => item_id)).toEqual([LAUNCH_PLAN, HIRING_LOOP, "folder_product"]);
  expect(items[2]?.item).toMatchObject({ name: "Product" });

  const remove = { params: { path: { pinned_item_id: id } } };
  // Ana knows the right id and still gets 404, as if there were no such pin. Ben's removal after
  // it works, which shows that hers took nothing away.
  const byAna = await service.as("user_ana").DELETE("/users/me/pinned-items/{pinned_item_id}", remove);
  expect(byAna.error?.status_code).toBe(404);
  await ben.DELETE("/users/me/pinned-items/{pinned_item_id}", remove);
  // Back to the two seeded pins.
  expect(await pinned("user_ben")).toHaveLength(2);
});

test("everybody sees what they pinned, as far as they may still open it", async () => {
  // An item is either the word "inaccessible" or an object, so both are brought down to one string
  // for comparing.
  const items = (await pinned("user_ana")).map(({ item }) => (item === "inaccessible" ? item : item.id));
  expect(items).toEqual([LAUNCH_PLAN, HIRING_LOOP, "folder_releases", "view_ana_2", "inaccessible"]);
});

test("a pin tells nothing of a canvas that one may not open", async () => {
  const mila = service.as("user_mila");
  await mila.POST("/users/me/pinned-items", { body: { item_type: "canvas", item_id: SALARY_REVIEW } });
  // The pin is listed all the same, but the word stands in place of the canvas, with no name or id
  // in the item.
  expect((await pinned("user_mila")).map(({ item }) => item)).toEqual(["inaccessible"]);
});

test("what one opened last comes first", async () => {
  const ben = service.as("user_ben");
  // Gives the ids of the canvases, in the order of the answer.
  const titles = async () => {
    const { data } = await ben.GET("/canvas/", { params: { query: { view: "recently_viewed" } } });
    return data?.data.map(({ id }) => id);
  };
  expect(await titles()).not.toContain(PRESS_KIT);
  // The order matters: the weekly sync is opened last and so has to come out first.
  for (const canvas_id of [PRESS_KIT, WEEKLY_SYNC]) {
    await ben.POST("/canvas/{canvas_id}/view", { params: { path: { canvas_id } } });
  }
  expect((await titles())?.slice(0, 2)).toEqual([WEEKLY_SYNC, PRESS_KIT]);
});
