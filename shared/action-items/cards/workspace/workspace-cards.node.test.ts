/*
 * Tests the cards of canvases, folders, tasks and files by building each from a plain action and
 * reading back its heading, link, buttons, texts or field attributes. Several tests also rebuild
 * the action from the card, so they cover the way there and back. Edits are made in a ProseMirror
 * transaction, and the test of a moved folder passes it through `dispatchActionItemChange` so that
 * the card can react to its own change.
 */
import type { Node } from "@tiptap/pm/model";
import { EditorState } from "@tiptap/pm/state";
import { expect, test } from "vitest";
import type { ActionItem } from "@/api/types";
import { buildTestCard, cardFrame, cardParts, cardTexts } from "@/client/testing/card-parts";
import { dispatchActionItemChange } from "@/shared/action-items/cards/dispatch-change";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { EMPTY_REFERENCE } from "@/shared/document/schema/action-items/field-nodes";
import { actionItemsSchema as schema } from "@/shared/document/schema/document-schema";

type Action = ActionItem["action"];

const ACCEPTED = { status: "accepted", url: "/m/made" } as const;
const PRODUCT = { id: "product", title: "Product", url: "/folders/product" };
const FILE = { id: "file_1", title: "Note.md", content_type: "text/markdown" };
/**
 * Used in two ways: spread into an action it gives the fields of a new task, under
 * `task_reference` it is a task that exists. The card takes a link only from the second, so
 * "Create task" below expects none although there is a `url` here.
 */
const TASK = {
  title: "Send it",
  notes: "To all",
  url: "https://tasks.example/1",
  task_list: { id: "launch", title: "Launch" },
};

// The buttons are compared as a whole array, so an extra, missing or moved one fails the row.
test.each<[name: string, link: string | undefined, buttons: string[], action: Action]>([
  ["New folder", undefined, ["Reject", "Create folder"], { type: "folder_upsert", folder_reference: null }],
  [
    "Update folder",
    "/folders/product",
    ["View diff", "Reject", "Update folder"],
    { type: "folder_upsert", folder_reference: PRODUCT },
  ],
  // A proposal that says nothing of a folder mustn't pass for a new one.
  ["Update folder", undefined, ["View diff", "Reject", "Update folder"], { type: "folder_upsert" }],
  ["Move canvas", "/m/plan", ["Reject", "Move"], { type: "canvas_move", canvas: { url: "/m/plan" } }],
  ["Create task", undefined, ["Reject", "Create task"], { type: "google_tasks_task", ...TASK }],
  [
    "Update task",
    TASK.url,
    ["View diff", "Reject", "Update task"],
    { type: "google_tasks_task", title: "Send", task_reference: TASK },
  ],
  [
    "Delete task",
    TASK.url,
    ["Reject", "Delete task"],
    { type: "google_tasks_task_delete", task_reference: TASK },
  ],
])("“%s” leads to %s and offers %j", (name, link, buttons, action) => {
  const card = buildTestCard(action);
  expect(cardFrame(card)).toEqual({ name, link, buttons });
});

test("only what was made can be taken back, where a change replaced what nobody remembers", () => {
  // Each card gets the same accepted result, so the answers differ by the action alone.
  const mayUndo = (action: Action) =>
    cardFrame(buildTestCard(action, { result: ACCEPTED })).buttons.includes("Undo");
  expect(mayUndo({ type: "folder_upsert", folder_reference: null })).toBe(true);
  expect(mayUndo({ type: "folder_upsert" })).toBe(false);
  expect(mayUndo({ type: "google_tasks_task", ...TASK })).toBe(true);
  expect(mayUndo({ type: "google_tasks_task", task_reference: TASK })).toBe(false);
  expect(mayUndo({ type: "google_tasks_task_delete", task_reference: TASK })).toBe(false);
});

// The first excerpt contains "Monday", so it is split there and both passages stand between its
// halves. The second doesn't, so it comes first as a whole and the text after the passages is
// empty.
test.each([
  ["in its place", "We open on Monday, all of us.", ["We open on ", "Monday", "Friday", ", all of us."]],
  [
    "after the text around it, where that has changed",
    "We open soon.",
    ["We open soon.", "Monday", "Friday", ""],
  ],
])("an edit of a canvas shows the new passage %s", (_, context_excerpt, texts) => {
  const canvas_reference = { title: "Plan", url: "/m/plan" };
  const action = {
    type: "canvas_edit",
    canvas_reference,
    context_excerpt,
    old_str: "Monday",
    new_str: "Friday",
  };
  expect(cardTexts(buildTestCard(action))).toEqual(["Edit Canvas • Plan", ...texts]);
});

test("a canvas is compared with where it lies now, also where that is no folder", () => {
  const referenceOf = (action: object) =>
    cardParts(buildTestCard({ type: "canvas_move", ...action }), "zr_select")[0]?.attrs.referenceOptionValue;
  // The reference comes from `original_folder`, although `folder` is null. The next action names
  // only the new folder, and its reference is the marker for an empty place, not undefined.
  expect(referenceOf({ folder: null, original_folder: PRODUCT })).toBe("product");
  expect(referenceOf({ folder: PRODUCT })).toBe(EMPTY_REFERENCE);
});

/** Gives the folder of a card another parent, as its menu does, and lets the card answer. */
function moveFolder(card: Node, parent: typeof PRODUCT | null): Node {
  // A transaction needs a state with a document. As the only child of that document the card
  // begins at position 0, which the calls below rely on.
  const before = EditorState.create({ doc: schema.node("doc", null, [card]) });
  const transaction = before.tr;
  before.doc.descendants((node, position) => {
    if (node.type.name !== "zr_select") return;
    const option = parent && { key: parent.id, label: parent.title, url: parent.url };
    // Setting an attribute leaves all sizes alone, so positions found in the old document stay
    // right while the transaction grows.
    transaction.setNodeAttribute(position, "selectedOption", option);
  });
  // Read only after the loop: taken earlier, the card would be compared with itself and no change
  // of parent would be seen.
  const after = { node: transaction.doc.child(0), position: 0 };
  return dispatchActionItemChange(transaction, { node: card, position: 0 }, after).doc.child(0);
}

test("a folder in no other one inherits nothing, and says so again once it lies in one", () => {
  const inheritance = (card: Node) => {
    // A card without a checkbox gives undefined for `checked`, so the comparison fails instead of
    // throwing.
    const { checked, className } = cardParts(card, "zr_checkbox")[0]?.attrs ?? {};
    return { checked, isHidden: className === "hidden" };
  };
  const action = {
    type: "folder_upsert",
    folder_reference: null,
    parent: PRODUCT,
    inherit_parent_permissions: false,
  };
  // The steps build on each other. An explicit false inside Product turns true and hidden without
  // a parent; back in Product the box shows again but stays true, so the first false doesn't
  // return.
  const card = buildTestCard(action);
  expect(inheritance(card)).toEqual({ checked: false, isHidden: false });
  const outside = moveFolder(card, null);
  expect(inheritance(outside)).toEqual({ checked: true, isHidden: true });
  expect(rebuildActionItemFromFields(outside)?.action).toEqual({
    ...action,
    parent: null,
    inherit_parent_permissions: true,
  });
  expect(inheritance(moveFolder(outside, PRODUCT))).toEqual({ checked: true, isHidden: false });
});

test("a new folder shows that it inherits, as it will unless somebody says otherwise", () => {
  const action = { type: "folder_upsert", folder_reference: null, name: "Beta", parent: PRODUCT };
  // The action leaves `inherit_parent_permissions` out, so the tick comes from the card's default
  // alone. Unticking it must then write an explicit false, since leaving the field out again would
  // mean yes.
  const card = buildTestCard(action);
  expect(cardParts(card, "zr_checkbox")[0]?.attrs.checked).toBe(true);
  const { doc, tr } = EditorState.create({ doc: schema.node("doc", null, [card]) });
  doc.descendants((node, position) => {
    if (node.type.name === "zr_checkbox") tr.setNodeAttribute(position, "checked", false);
  });
  expect(rebuildActionItemFromFields(tr.doc.child(0))?.action.inherit_parent_permissions).toBe(false);
});

test("a file to store goes by its own name until it gets another one, and stays when only its id is known", () => {
  // No name is given here, so the first text field has to fall back on the file's title.
  const named = buildTestCard({ type: "google_drive_file_upload", file: FILE, file_id: FILE.id });
  expect(cardParts(named, "zr_text")[0]?.textContent).toBe("Note.md");
  const action = { type: "onedrive_file_upload", name: "Note", file_id: FILE.id };
  expect(rebuildActionItemFromFields(buildTestCard(action))?.action.file_id).toBe(FILE.id);
});

test.each<Action>([
  { type: "canvas_create", title: "New", content: "* a\n* b", folder: null },
  { type: "folder_upsert", folder_reference: null, icon: "🌱", name: "Beta", parent: null },
  { type: "word_document_create", name: "New", content: "__a__", folder: PRODUCT },
  { type: "google_tasks_task", ...TASK, status: "needsAction", due: "2027-01-06", task_reference: TASK },
])("a card that nobody touched proposes what was proposed: $type", (action) => {
  // `toEqual` takes a key holding undefined for an absent one but tells null from both, so the
  // rows with a null folder or parent also check that null survives the round trip.
  expect(rebuildActionItemFromFields(buildTestCard(action))?.action).toEqual(action);
});
