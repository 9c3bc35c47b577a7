/*
 * Checks that changes to different claims survive when two editors make them without knowing of
 * each other. Two Yjs documents start from the same state, part, and are then joined, so that one
 * side's record is lost and has to be changed anew. Both orders of client ids are run, so each
 * side loses once.
 */
import { Editor } from "@tiptap/core";
import { Collaboration } from "@tiptap/extension-collaboration";
import { afterEach, expect, test, vi } from "vitest";
import { applyUpdate, Doc, encodeStateAsUpdate } from "yjs";
import type { Canvas } from "@/api/types";
import { connectToPage } from "@/client/editor/canvas-editor/editor-host";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { setEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { getWikiClaimsIndex, updateWikiClaim } from "./wiki-claims";

const TEXT = `---
claims:
  - slug: a
    text: One
  - slug: b
    text: Another
---

Text`;

const editors: Editor[] = [];

// Splicing empties the list while it hands out the editors, so none is destroyed twice.
afterEach(() => {
  for (const editor of editors.splice(0)) editor.destroy();
});

function open(document: Doc): Editor {
  const editor = new Editor({
    extensions: [
      ...createCanvasEditorExtensions({ disableUndoRedo: true, allowTableHeaderCells: true }),
      Collaboration.configure({ document }),
    ],
    onBeforeCreate: ({ editor: created }) =>
      connectToPage(created, {
        canvasApi: {
          canvas: { id: "memo_1", canvas_type: "wiki" } as Canvas,
          config: { userCanEditCanvas: true, isDesktopClient: false, apiBaseUrl: "", webBaseUrl: "" },
          api: { onError: vi.fn() },
        },
      }),
  });
  editors.push(editor);
  return editor;
}

/**
 * Yjs picks client ids at random. Fixed ones decide beforehand whose record stays.
 */
function newDocument(clientID: number): Doc {
  const document = new Doc();
  document.clientID = clientID;
  return document;
}

const claimsOf = (editor: Editor) =>
  [...(getWikiClaimsIndex(editor)?.values() ?? [])].map(({ record }) => record);

// Of two values written apart the one from the window with the higher number stays.
test.each([
  [1, 2],
  [2, 1],
])("claims changed in two windows apart from each other are both changed", async (first, second) => {
  // With [1, 2] Ben's record stays and Ana's note is done again; with [2, 1] Ana's stays and both
  // of Ben's changes are.
  const [one, other] = [newDocument(first), newDocument(second)];
  const ana = open(one);
  setEditorMarkdown(ana, TEXT);
  // Ben starts from Ana's state. Setting the text in both editors would give two separate records
  // from the beginning.
  applyUpdate(other, encodeStateAsUpdate(one));
  const ben = open(other);
  updateWikiClaim(ana, "a", { note: "Ana's" });
  updateWikiClaim(ben, "b", { status: "contested" });
  // The second change builds on the first, so a record that holds the note has to count as knowing
  // the status as well.
  updateWikiClaim(ben, "b", { note: "Ben's" });

  // Both states are taken before either is applied. Otherwise the second would already contain the
  // first, and nothing would conflict.
  const [fromAna, fromBen] = [encodeStateAsUpdate(one), encodeStateAsUpdate(other)];
  applyUpdate(other, fromAna);
  applyUpdate(one, fromBen);
  // From here on updates flow by themselves, which carries the repeated change to the other
  // window.
  one.on("update", (update) => applyUpdate(other, update));
  other.on("update", (update) => applyUpdate(one, update));
  const both = [
    { slug: "a", text: "One", note: "Ana's" },
    { slug: "b", text: "Another", status: "contested", note: "Ben's" },
  ];
  // Lost changes are redone in a microtask, so the result is awaited.
  await expect.poll(() => claimsOf(ana)).toEqual(both);
  expect(claimsOf(ben)).toEqual(both);

  // Whoever knows of a change may take it back.
  updateWikiClaim(ana, "b", { status: "supported" });
  // A redo of Ben's "contested" would be queued as a microtask. Waiting gives it the chance to run
  // before the status is checked.
  await Promise.resolve();
  expect(claimsOf(ben)[1]).toMatchObject({ status: "supported" });
});
