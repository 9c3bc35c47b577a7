/*
 * Checks the library's list and the naming of tabs against one small canvas. The helpers build
 * records with just the fields that matter here, and the dates are chosen so that order and ties
 * show in the results.
 */
import { expect, test } from "vitest";
import type { Canvas, CanvasAttachment, FileRecord, LibraryEntry } from "@/api/types";
import { describePanelTab } from "./describe-panel-tab";
import { buildLibraryItems } from "./library-items";
import type { PanelTabSources } from "./panel-item";

const file = (id: string, source?: string): FileRecord => ({ id, filename: `${id}.md`, source });
const attached = (id: string, data: CanvasAttachment["data"], updated_at: string): CanvasAttachment => ({
  id,
  data,
  updated_at,
});
/**
 * Holds a file, a link whose address must not be followed, and a recording, which counts for the
 * transcript but is never listed as an attachment.
 */
const canvas: Canvas = {
  id: "memo_1",
  type: "detailed",
  title: "Plan",
  attachments: [
    attached("a1", { type: "file", file: file("plan") }, "2027-01-02"),
    attached("a2", { type: "context_resource", context_resource: { url: "javascript:x" } }, "2027-01-03"),
    attached("a3", { type: "recording" }, "2027-01-04"),
  ],
};
const entryOf = (data: LibraryEntry["data"], updated_at: string, attachment?: string): LibraryEntry => ({
  data,
  updated_at,
  source: attachment ? { type: "canvas_attachment", canvas_attachment_id: attachment } : { type: "chat" },
});

// The chat's "plan" is dropped because a1 holds that file. Of the two entries for a1 the first
// wins, so it counts as of 2027-01-02 and ties with "teams", which keeps its place before it. a2
// isn't in the listing and is added from the canvas.
test("a file that a chat made and somebody attached is listed once, as the attachment", () => {
  const entries = [
    entryOf({ type: "file", file: file("plan") }, "2027-01-09"),
    entryOf({ type: "file", file: file("teams", "assistant") }, "2027-01-02"),
    entryOf({ type: "file", file: file("plan") }, "2027-01-02", "a1"),
    entryOf({ type: "file", file: file("plan") }, "2027-01-08", "a1"),
  ];
  const items = buildLibraryItems(canvas, entries);
  expect(items.map(({ id }) => id)).toEqual(["canvas", "attachment:a2", "file:teams", "attachment:a1"]);
  const [, link, teams, plan] = items;
  // The address is no web address, so the item goes without a link.
  expect(link).not.toHaveProperty("externalUrl");
  expect(teams).toMatchObject({ provenance: "output", attachToCanvas: { fileId: "teams" } });
  expect(plan).not.toHaveProperty("attachToCanvas");
});

// Without entries the recording is looked for on the canvas itself, which brings in the
// transcript. A canvas of another type shows neither transcript nor attachments.
test("before the listing is there, the canvas's own attachments stand in for it", () => {
  const ids = (shown: Canvas) => buildLibraryItems(shown).map(({ id }) => id);
  expect(ids(canvas)).toEqual(["canvas", "transcript", "attachment:a2", "attachment:a1"]);
  expect(ids({ ...canvas, type: "shared" })).toEqual(["canvas"]);
});

test("a tab says what became of its thing", () => {
  const sources: PanelTabSources = {
    canvas,
    hasUnviewedCanvasContent: false,
    isTranscriptRecordingActive: false,
    hasUnviewedTranscriptContent: false,
    spaceNames: new Map(),
    files: new Map([
      ["plan", { status: "ready", file: file("plan") }],
      ["gone", { status: "unavailable" }],
    ]),
  };
  // "attachment:x" is on no canvas, "file:new" has no state yet, and "space:" lacks its key and so
  // names no tab.
  const described = [
    "canvas",
    "attachment:a1",
    "attachment:x",
    "file:plan",
    "file:gone",
    "file:new",
    "space:",
  ];
  expect(described.map((id) => describePanelTab(id, sources)?.label)).toEqual([
    "Plan",
    "plan.md",
    "Removed file",
    "plan.md",
    "Unavailable file",
    "File",
    undefined,
  ]);
  // It stands on the canvas already.
  expect(describePanelTab("file:plan", sources)).not.toHaveProperty("attachToCanvas");
});
