/*
 * Tests which faces a chat option shows, and how a choice in one field empties the fields that
 * depend on it. The second part builds a document of two equal cards, whose fields form a circle,
 * and runs the reset on the first one.
 */
import { EditorState } from "@tiptap/pm/state";
import { expect, test } from "vitest";
import { actionItemsSchema as schema } from "@/shared/document/schema/document-schema";
import { chatFaces, parseChatOptionData } from "./chat-option";
import { resetDependentSelectFields } from "./reset-dependent-fields";

const people = ["Ana", "Ben", "Mila", "Tomás"].map((name) => ({ name, image_url: null }));

// A channel shows nobody, a group at most three and a personal chat one. The malformed
// participants of the group don't spoil the others, and a picture address that isn't text doesn't
// cost a participant the place.
test.each([
  ["channel", people, []],
  ["group_chat", [...people, { image_url: "x" }, "?"], ["Ana", "Ben", "Mila"]],
  ["personal_dm", people, ["Ana"]],
  ["one_on_one_chat", [{ name: "Ana", image_url: 5 }], ["Ana"]],
])("a %s is shown with the faces that it has", (kind, participants, faces) => {
  const chat = parseChatOptionData({ data: { kind, participants } });
  expect(chat && chatFaces(chat).map(({ name }) => name)).toEqual(faces);
});

test("other options stand for no chat", () => {
  expect(parseChatOptionData({ data: { kind: "issue" } })).toBeNull();
  expect(parseChatOptionData({})).toBeNull();
});

test("a choice empties what depends on it, to the last field and in its own card only", () => {
  const chosen = { selectedOption: { key: "x", label: "X" }, parentOptionValue: "old" };
  const field = (mappedAttr: string, parentOptionMappedAttr: string | null) =>
    schema.node("zr_select", { ...chosen, mappedAttr, parentOptionMappedAttr });
  const labels = schema.node("zr_multi_select", {
    selectedOptions: [chosen.selectedOption],
    mappedAttr: "labels",
    parentOptionMappedAttr: "team",
  });
  const card = (id: string) => {
    const attributes = { actionItem: { id }, actionItemId: id };
    // Two fields that depend on each other come from outside only.
    return schema.node("zr_action_item", attributes, [
      field("milestone", "project"),
      field("team", "milestone"),
      field("project", "team"),
      labels,
    ]);
  };
  const state = EditorState.create({ doc: schema.node("doc", null, [card("one"), card("two")]) });
  // Position 0 is before the first card and 1 before its first field. Each field takes up one
  // position, so 2 is the team.
  const team = { pos: 2, node: state.doc.nodeAt(2) as never };
  const { doc } = resetDependentSelectFields(state.tr, { ...team, parentValue: "new" });
  const fields = doc
    .child(0)
    .children.map(({ attrs }) => [
      attrs.mappedAttr,
      Boolean(attrs.selectedOption ?? attrs.selectedOptions),
      attrs.parentOptionValue,
    ]);
  // The new team empties the project and the labels and gives both the new parent value. The
  // emptied project then empties the milestone, whose parent value becomes null. The milestone
  // leads back to the team, which is already done and keeps its choice.
  expect(fields).toEqual([
    ["milestone", false, null],
    ["team", true, "old"],
    ["project", false, "new"],
    ["labels", false, "new"],
  ]);
  expect(doc.child(1).eq(state.doc.child(1))).toBe(true);
});
