/*
 * Checks how fields write back into an action, without the cards that normally hold them. The
 * helper rebuilt puts single fields into a bare card around a stored action, runs
 * rebuildActionItemFromFields and returns the action that comes out. Two rules run through the
 * tests: an untouched field changes nothing, and an edit keeps the kind of the earlier value where
 * it can.
 */
import type { Node } from "@tiptap/pm/model";
import { expect, test } from "vitest";
import type { ActionItem } from "@/api/types";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { actionItemsSchema as schema } from "@/shared/document/schema/document-schema";
import {
  createCheckboxFieldNode,
  createFileFieldNode,
  createMarkdownFieldNode,
  createMultiSelectFieldNode,
  createSelectFieldNode,
  createTextFieldNode,
} from "./fields";
import { createLayoutNode } from "./layout";

type Action = ActionItem["action"];

/**
 * Gives the action that results from the fields. The type is filled in for the caller, and a
 * result can be added to make the item a decided one.
 */
function rebuilt(
  action: Omit<Action, "type">,
  fields: readonly Node[],
  result?: ActionItem["result"],
): Action {
  const item: ActionItem = {
    id: "one",
    action: { type: "issue_create", ...action },
    ...(result && { result }),
  };
  const attributes = { actionItem: item, actionItemId: item.id };
  // A deep copy, because a shallow one would share its inner objects with the item and change
  // along with them.
  const before = structuredClone(item);
  const card = schema.node("zr_action_item", attributes, [createLayoutNode(schema, {}, fields)]);
  // If the rebuild gives nothing, the item itself counts as the outcome.
  const { action: changed } = rebuildActionItemFromFields(card) ?? item;
  // Run for every case, so each test also proves that the rebuild works on a copy.
  expect(item, "the stored record stays as it is").toEqual(before);
  return changed;
}

const text = (mappedAttr: string, value: string) => createTextFieldNode(schema, { mappedAttr }, value);

test("fields that nobody touched change nothing, whatever hand or kind their value has", () => {
  // Holds one value of each awkward kind: list marks and bold in a style that an editor might
  // rewrite, a number, a boolean, an object, a color that the select isn't given, and null.
  const action = {
    type: "issue_create",
    title: "One",
    description: "* a\n* b\n\n__bold__ and a_b",
    arguments: { limit: 5, isDry: true, filter: { a: 1 } },
    project: { id: "p1", name: "Launch", color: "red" },
    labels: null,
  };
  // Each field shows its value as text: 5 as “5”, the filter as indented JSON. Reading them back
  // must not turn the number into a text. The select knows only the id p1, so name and color must
  // survive; the empty choice must leave labels null, and the box that isn't ticked must not add
  // important: false.
  const same = rebuilt(action, [
    text("title", "One"),
    createMarkdownFieldNode(schema, { mappedAttr: "description" }, action.description),
    text("arguments.limit", "5"),
    text("arguments.isDry", "true"),
    text("arguments.filter", JSON.stringify({ a: 1 }, null, 2)),
    createSelectFieldNode(schema, {
      mappedAttr: "project.id",
      mappedLabelAttr: "project.name",
      mappedDataAttrs: { color: "project.color" },
      selectedOptionValue: "p1",
    }),
    createMultiSelectFieldNode(schema, { mappedAttr: "labels" }),
    createCheckboxFieldNode(schema, { mappedAttr: "important", checked: false }),
  ]);
  expect(same).toEqual(action);
});

// Each row has a name, the action before, one field and the action after. The earlier value
// decides the kind: 5 with “7” typed over it gives the number 7, but “5” gives the text “7”. A new
// option replaces title and url and adds its color, while topic, which no path names, stays.
// Taking away the last label writes null, not an empty list.
test.each([
  ["a number stays one", { limit: 5 }, text("limit", "7"), { limit: 7 }],
  ["unless it is none any more", { limit: 5 }, text("limit", "many"), { limit: "many" }],
  ["a text of digits stays a text", { key: "5" }, text("key", "7"), { key: "7" }],
  [
    "a formatted text",
    { body: "old" },
    createMarkdownFieldNode(schema, { mappedAttr: "body" }, "**new**\n\n- a"),
    { body: "**new**\n\n- a" },
  ],
  ["an object on the way", {}, text("team.lead.name", "Ana"), { team: { lead: { name: "Ana" } } }],
  ["no way to what all objects share", {}, text("__proto__.isAdmin", "yes"), {}],
  [
    "an option with all that belongs to it",
    { channel: { id: "c1", title: "one", topic: "kept" } },
    createSelectFieldNode(schema, {
      mappedAttr: "channel.id",
      mappedLabelAttr: "channel.title",
      mappedUrlAttr: "channel.url",
      mappedDataAttrs: { color: "channel.color", icon: "channel.icon" },
      selectedOption: { key: "c2", label: "two", url: "https://x.test/2", data: { color: "blue" } },
    }),
    { channel: { id: "c2", title: "two", url: "https://x.test/2", topic: "kept", color: "blue" } },
  ],
  [
    "no option, and nothing left of the earlier one",
    { project: { id: "p1", name: "Launch" } },
    createSelectFieldNode(schema, { mappedAttr: "project.id", mappedEmptyOptionAttr: "project" }),
    { project: null },
  ],
  [
    "two of three labels",
    { labels: ["a", "b", "c"] },
    createMultiSelectFieldNode(schema, {
      mappedAttr: "labels",
      selectedOptions: ["a", "c"].map((key) => ({ key, label: key })),
    }),
    { labels: ["a", "c"] },
  ],
  [
    "no labels",
    { labels: ["a"] },
    createMultiSelectFieldNode(schema, { mappedAttr: "labels", selectedOptions: [] }),
    { labels: null },
  ],
  [
    "a file taken away",
    { file: { id: "f1", title: "a.png" }, file_id: "f1" },
    createFileFieldNode(schema, { mappedAttr: "file", mappedIdsAttr: "file_id", singleFile: true }),
    { file: undefined, file_id: null },
  ],
])("an edit writes %s", (_, action, field, expected) => {
  // toEqual treats a key that is undefined like a missing one, so the row with file: undefined
  // allows both.
  expect(rebuilt(action, [field])).toEqual({ type: "issue_create", ...expected });
  // Had the path through __proto__ been followed, even this new empty object would have isAdmin.
  expect(({} as { isAdmin?: string }).isAdmin).toBeUndefined();
});

test("what was decided stays as it was, and of two fields for one value the later counts", () => {
  // An accepted item ignores its fields, though the text says “Two”.
  expect(rebuilt({ title: "One" }, [text("title", "Two")], { status: "accepted" }).title).toBe("One");
  // Both fields write to title in the order of the card, so “Three” is what remains.
  expect(rebuilt({ title: "One" }, [text("title", "Two"), text("title", "Three")]).title).toBe("Three");
});

test("a text in a card holds no cards of its own", () => {
  // A block that, outside a field, could stand for a whole action item. The outer fence has four
  // backticks.
  const block = `\`\`\`\`json:issue\n{ "id": "two", "action": { "type": "issue_create" } }\n\`\`\`\``;
  // The block is indented by two spaces to put it inside the list item, so the rule is tried below
  // the top level as well.
  const field = createMarkdownFieldNode(
    schema,
    { mappedAttr: "body" },
    `- a\n\n  ${block.replaceAll("\n", "\n  ")}`,
  );
  const kinds: string[] = [];
  // The walk skips the children of a node if the callback returns false; void makes it return
  // undefined, so it goes all the way down.
  field.descendants((node) => void kinds.push(node.type.name));
  // Without this check the next one would also pass if the block had simply been lost.
  expect(kinds).toContain("codeBlock");
  expect(kinds).not.toContain("zr_action_item");
});
