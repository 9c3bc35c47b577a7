/*
 * Checks three things: that navigation data moves from one canvas to another, what the copy
 * functions put on the clipboard, and which canvases take a recording. Clipboard and fetch are
 * spied on within the test that needs them, and the spies are undone after each test.
 */
import { afterEach, expect, test, vi } from "vitest";
import { canRecordInCanvas } from "./canvas-type";
import { copyCanvasShareLink, copyCanvasText } from "./copy-canvas";
import { moveMemoNavigationData } from "./navigation-data";

afterEach(() => {
  vi.restoreAllMocks();
});

test("what was meant for a canvas goes along to the one that takes its place", () => {
  const state = { key: "1", memoNavigationData: { a: { chat: 1, focus: true }, b: { chat: 2 } } };
  // Both entries have a chat: the target's 2 wins over the moved 1, while focus comes along
  // because b had none.
  expect(moveMemoNavigationData(state, "a", "b")).toEqual({
    key: "1",
    memoNavigationData: { b: { chat: 2, focus: true } },
  });
  expect(moveMemoNavigationData(state, "a", "a")).toBe(state);
  expect(moveMemoNavigationData(state, "c", "a")).toBe(state);
});

test("the copied text is the newest, also for a canvas from a list", async () => {
  const copy = vi.spyOn(navigator.clipboard, "writeText").mockResolvedValue();
  const serve = vi.spyOn(globalThis, "fetch");
  // Two answers for one id: text kept from the first round would show up as a second "# Plan".
  for (const content of ["# Plan", "# Plan 2"]) {
    serve.mockResolvedValueOnce(Response.json({ data: { id: "memo_1", content } }));
    await copyCanvasText({ id: "memo_1" });
  }
  await copyCanvasShareLink({ id: "memo_1", canvas_type: "agent" });
  expect(copy.mock.calls.flat()).toEqual(["# Plan", "# Plan 2", `${location.origin}/agents/memo_1`]);
});

// The first row names no permission level and still passes, since only "viewer" refuses.
test.each([
  [{ canvas_type: "meeting", type: "detailed" }, true],
  [{ canvas_type: "default", current_permission_level: "viewer" }, false],
  [{ canvas_type: "default", type: "shared" }, false],
  [{ canvas_type: "agent" }, false],
] as const)("recording into %j: %s", (canvas, canRecord) => {
  expect(canRecordInCanvas(canvas)).toBe(canRecord);
});
