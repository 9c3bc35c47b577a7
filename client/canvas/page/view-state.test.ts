/*
 * Checks how a view state is read from storage, what a canvas without a stored one opens with, and
 * how tabs are opened, closed and replaced. The reading tests go through the real localStorage.
 */
import { afterEach, expect, test } from "vitest";
import type { Canvas } from "@/api/types";
import { type CanvasViewState, canvasViewStateKey, readCanvasViewState } from "./canvas-view-state";
import { withoutPanelTab, withPanelTab, withReplacedPanelTab } from "./change-view-state";

/**
 * Its one attachment makes "attachment:a1" a tab that exists, while "attachment:a2" points at
 * nothing.
 */
const CANVAS: Canvas = {
  id: "memo_1",
  type: "detailed",
  attachments: [{ id: "a1", data: { type: "file", file: { id: "f1", filename: "plan.md" } } }],
};

// The tests share the id memo_1, so a record left behind would decide the layout in the next one.
afterEach(() => localStorage.clear());

// The last column holds only what differs from the stored record or is added to it. With
// "attachment:a2" active and gone, for example, the canvas tab becomes active and joins the list,
// while "nonsense" and 3 drop out.
test.each([
  [
    "a whole record",
    { layoutMode: "split", activePanelTab: "library", openPanelTabs: ["canvas", "library"] },
    {},
  ],
  [
    "without the narrow window's side",
    { layoutMode: "canvas-expanded" },
    { activePanelTab: "canvas", mobilePanelOpen: true, openPanelTabs: ["canvas"] },
  ],
  ["a closed panel", { layoutMode: "chat-only", activePanelTab: "canvas" }, { mobilePanelOpen: false }],
  [
    "tabs of things that are gone",
    { layoutMode: "split", activePanelTab: "attachment:a2", openPanelTabs: ["attachment:a1", "nonsense", 3] },
    { activePanelTab: "canvas", openPanelTabs: ["attachment:a1", "canvas"] },
  ],
  [
    "an unknown layout",
    { layoutMode: "wide", activePanelTab: "library" },
    { layoutMode: "split", activePanelTab: "canvas" },
  ],
])("a canvas opens as it was left: %s", (_, stored, expected) => {
  localStorage.setItem(canvasViewStateKey("memo_1"), JSON.stringify(stored));
  expect(readCanvasViewState(CANVAS)).toMatchObject({ ...stored, ...expected });
});

// The older key holds a bare tab id, which becomes the only open tab.
test("a canvas that was left before layouts were kept opens at its tab", () => {
  localStorage.setItem("canvas-memo_1-active-panel-view", JSON.stringify("library"));
  expect(readCanvasViewState(CANVAS)).toMatchObject({ layoutMode: "split", openPanelTabs: ["library"] });
});

test.each([
  ["error_failed", "", "chat-only"],
  ["error_failed", "Decisions", "split"],
  // Its text may still be on its way.
  ["completed", "", "split"],
] as const)("a run (%s) with the text '%s' opens as %s", (status, content, layoutMode) => {
  const run: Canvas = { ...CANVAS, canvas_type: "workflow_run", agent_execution: { status }, content };
  expect(readCanvasViewState(run)).toMatchObject({ layoutMode, mobilePanelOpen: layoutMode === "split" });
});

// A text of one space counts as none, so the talk shows alone; without a chat the panel shows even
// when the text is empty.
test.each([
  ["its text", "Decisions", { id: "chat_1" }, "split"],
  ["only the talk", " ", { id: "chat_1" }, "chat-only"],
  ["no talk of theirs", "", null, "split"],
] as const)(
  "a canvas that began as a talk shows whoever finds %s there that",
  (_, content, chat, layoutMode) => {
    const talk = { ...CANVAS, canvas_type: "chat", content, default_chat: chat } as Canvas;
    expect(readCanvasViewState(talk)).toMatchObject({ layoutMode, mobilePanelOpen: layoutMode === "split" });
  },
);

// The first tab given is the active one.
test("tabs open once, give way to their neighbours, and take the panel along at last", () => {
  const open = (...tabs: string[]): CanvasViewState => ({
    layoutMode: "split",
    mobilePanelOpen: true,
    activePanelTab: tabs[0] ?? "",
    openPanelTabs: tabs,
  });
  // Opening a tab also brings a closed panel back.
  expect(withPanelTab({ ...open("canvas"), layoutMode: "chat-only" }, "file:f1")).toEqual({
    ...open("canvas", "file:f1"),
    activePanelTab: "file:f1",
  });
  expect(withoutPanelTab(open("canvas", "library"), "canvas")).toEqual(open("library"));
  // Closing the last tab leaves the canvas tab in the list, with the panel shut in both wide and
  // narrow windows.
  expect(withoutPanelTab(open("library"), "library")).toEqual({
    ...open("canvas"),
    layoutMode: "chat-only",
    mobilePanelOpen: false,
  });
  // The new tab is open already, so the two become one.
  expect(withReplacedPanelTab(open("file:f1", "attachment:a1"), "file:f1", "attachment:a1")).toEqual(
    open("attachment:a1"),
  );
});
