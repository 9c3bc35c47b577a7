/*
 * Takes one saved view from creation through renaming and search to deletion, as its owner and as
 * somebody who must not reach it. The steps build on each other and use the id from the first
 * answer.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { startTestService, type TestService } from "../testing";

const PATH = "/users/me/saved-canvas-list-views";
let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const view = (id: string) => ({ params: { path: { saved_canvas_list_view_id: id } } });

test("a saved view is its owner's alone, and its pin goes with it", async () => {
  const mila = service.as("user_mila");
  // A function and not a value, because the pins are read again after the deletion.
  const pinnedIds = async () =>
    (await mila.GET("/users/me/pinned-items")).data?.data.map(({ item_id }) => item_id);
  const saved = await mila.POST(PATH, {
    body: { name: " Meetings ", query: { canvas_type: ["meeting"] }, pin_to_sidebar: true },
  });
  const id = saved.data?.data.id ?? "";
  // The blanks around the name are gone, and the wish for a pin isn't part of the view.
  expect(saved.data?.data).toEqual({ id, name: "Meetings", query: { canvas_type: ["meeting"] } });
  expect(await pinnedIds()).toContain(id);

  const ben = service.as("user_ben");
  const single = `${PATH}/{saved_canvas_list_view_id}` as const;
  const pin = await ben.POST("/users/me/pinned-items", {
    body: { item_type: "saved_canvas_list_view", item_id: id },
  });
  const byBen = [
    pin,
    await ben.GET(single, view(id)),
    await ben.PATCH(single, { ...view(id), body: { name: "Mine" } }),
    await ben.DELETE(single, view(id)),
  ];
  // Even pinning is refused, and with 404 instead of 403, so the answer doesn't tell that the view
  // exists.
  expect(byBen.map(({ error }) => error?.status_code)).toEqual([404, 404, 404, 404]);

  const renamed = await mila.PATCH(single, { ...view(id), body: { name: "All meetings" } });
  // Only the name was sent, so the query must have stayed.
  expect(renamed.data?.data.query).toEqual({ canvas_type: ["meeting"] });
  expect((await mila.PATCH(single, { ...view(id), body: { name: "  " } })).error?.status_code).toBe(422);
  const found = async (query: string) =>
    (await mila.GET(PATH, { params: { query: { query } } })).data?.data.map(({ name }) => name);
  expect([await found("MEET"), await found("notes")]).toEqual([["All meetings"], []]);

  await mila.DELETE(single, view(id));
  expect(await pinnedIds()).not.toContain(id);
});
