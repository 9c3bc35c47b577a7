/*
 * Checks what a mention on a canvas does: who counts as able to see it, who gains access and who
 * is told. Each test takes a canvas of its own from newCanvas, whose helpers act on it as a chosen
 * person, while the service and its store are shared by them all. What the answers don't tell,
 * such as the people notified, is read straight from the store. One test is about the validation
 * of a skill's frontmatter instead.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { CanvasMentionTarget, PermissionGrant } from "@/api/types";
import { canvasMentions } from "../records/canvas-mentions";
import { notifications } from "../records/notifications";
import { removeCanvas } from "../records/remove-canvas";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const JONAS: PermissionGrant = {
  grantee_type: "user",
  grantee_user_id: "user_jonas",
  permission_level: "editor",
};

/** A canvas of Ana's that only Jonas may write in as well. */
async function newCanvas() {
  const { data } = await service
    .as("user_ana")
    .POST("/canvas/", { body: { title: "Plan", permissions: [JONAS] } });
  const params = { path: { canvas_id: data?.data.id ?? "" } };
  // Gives each mention a new id. With a repeated one the operation would return early and do
  // nothing.
  let count = 0;
  return {
    id: params.path.canvas_id,
    // Gives true or false when the question is answered and the status code when it is refused;
    // the ?? lets a false through.
    check: async (body: CanvasMentionTarget, person = "user_ana") => {
      const answer = await service
        .as(person)
        .POST("/canvas/{canvas_id}/mentions/preflight", { params, body });
      return answer.data?.data.has_access ?? answer.error?.status_code;
    },
    mention: async (body: CanvasMentionTarget, share: boolean, person = "user_ana") => {
      const mention_id = `mention_${count++}`;
      const answer = await service
        .as(person)
        .POST("/canvas/{canvas_id}/mentions", { params, body: { ...body, mention_id, share } });
      // Uses the key under which the operation stores a mention. After a refusal there is no
      // record, so told is undefined rather than an empty list.
      const told = canvasMentions(service.store).get(`${params.path.canvas_id}:${mention_id}`);
      return { status: answer.response.status, told: told?.notified_user_ids };
    },
    levelOf: async (person: string) =>
      (await service.as(person).GET("/canvas/{canvas_id}", { params })).data?.data.current_permission_level,
  };
}

const ben = { mentioned_user_id: "user_ben" };
const berlin = { mentioned_group_id: "group_everyone_berlin" };

// The steps build on each other: access that one mention grants is still there for the next.
test("a mention tells who can see the canvas, and adds the others only where its writer wants that", async () => {
  const canvas = await newCanvas();
  expect(await canvas.check({ audience: "here" })).toBe(true);
  expect(await canvas.check({ mentioned_user_id: "user_jonas" })).toBe(true);
  expect(await canvas.check(ben)).toBe(false);
  // Without sharing, somebody who can't see the canvas isn't told of it either, yet the mention
  // succeeds.
  expect(await canvas.mention(ben, false)).toEqual({ status: 200, told: [] });
  expect(await canvas.levelOf("user_ben")).toBeUndefined();
  expect(await canvas.mention(ben, true)).toEqual({ status: 200, told: ["user_ben"] });
  expect(await canvas.levelOf("user_ben")).toBe("viewer");

  // Jonas, of this group, can see it; Clara can't.
  expect(await canvas.check(berlin)).toBe(false);
  expect(await canvas.mention(berlin, false)).toEqual({ status: 200, told: ["user_jonas"] });
  // Sorted because the order of the people told isn't part of what is promised.
  expect((await canvas.mention(berlin, true)).told?.toSorted()).toEqual(["user_clara", "user_jonas"]);
  // Sharing with the group as viewers must not lower the level that Jonas had before.
  expect(await canvas.levelOf("user_jonas")).toBe("editor");

  expect(await canvas.check({ audience: "everyone" })).toBe(false);
  expect((await canvas.mention({ audience: "everyone" }, true)).told?.length).toBeGreaterThan(20);
  expect(await canvas.levelOf("user_mila")).toBe("viewer");
  removeCanvas(service.store, canvas.id);
  // Lists the mentions of all canvases, not just this one. It is empty because this test runs
  // first; later tests leave theirs behind.
  expect(canvasMentions(service.store).list()).toEqual([]);
});

test("who asked for access gets it by a mention, and the question is answered", async () => {
  const canvas = await newCanvas();
  const params = { path: { canvas_id: canvas.id } };
  await service
    .as("user_ben")
    .POST("/canvas/{canvas_id}/request_access", { params, body: { permission_level: "editor" } });
  await canvas.mention(ben, true);
  // Ben asked to be an editor, but a mention makes him a viewer. The request is settled all the
  // same.
  expect(await canvas.levelOf("user_ben")).toBe("viewer");
  const { data } = await service.as("user_ana").GET("/canvas/{canvas_id}", { params });
  expect(data?.data.permissions?.map(({ grantee_type }) => grantee_type)).not.toContain("request_access");
});

test("nobody mentions where they may not write, shares what isn't theirs or asks about strangers", async () => {
  const canvas = await newCanvas();
  expect(await canvas.check(ben, "user_mila")).toBe(403);
  // Jonas may write here, so he gets past the first check and is refused for the sharing. No
  // mention is recorded either.
  expect(await canvas.mention(ben, true, "user_jonas")).toEqual({ status: 403, told: undefined });
  expect(await canvas.levelOf("user_ben")).toBeUndefined();
  expect(await canvas.check({ mentioned_user_id: "user_ana_halden" })).toBe(404);
  // No target at all is refused just like two at once, below.
  expect(await canvas.check({})).toBe(422);
  expect(await canvas.check({ ...ben, audience: "here" })).toBe(422);
});

test("a skill without a name or with an endless description is told so", async () => {
  const canvas = await newCanvas();
  const check = async (body: Record<string, unknown>) => {
    const params = { path: { canvas_id: canvas.id } };
    const { data } = await service
      .as("user_ana")
      .POST("/canvas/{canvas_id}/frontmatter/validate", { params, body });
    return data?.data.errors.map(({ field }) => field);
  };
  // The extra version field, a number, causes no error.
  expect(await check({ name: "Release notes", description: "Writes them", version: 2 })).toEqual([]);
  // A name of blanks counts as none, and 1025 letters are too many for a description. The errors
  // come in the order of the fields.
  expect(await check({ name: " ", description: "a".repeat(1025) })).toEqual(["name", "description"]);
});

test("whoever names somebody again and again in a text tells them once", async () => {
  const canvas = await newCanvas();
  const heard = () =>
    notifications(service.store)
      .list("user_jonas")
      .filter(({ link }) => link === `/m/${canvas.id}`).length;
  // Each round has a new mention id, so all three are carried out. The single notice therefore
  // doesn't come from the early return for known ids.
  for (let count = 0; count < 3; count++) await canvas.mention({ mentioned_user_id: "user_jonas" }, false);
  expect(heard()).toBe(1);
});
