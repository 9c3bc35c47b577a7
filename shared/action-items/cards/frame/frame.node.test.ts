/*
 * Checks the parts that cards have in common by building them without an editor and searching the
 * resulting ProseMirror tree. Most tests go through cardOf, which fills in a minimal item and
 * descriptor, hands them to buildCard and leaves a test to state just what it varies. buttonsOf
 * and textsOf then reduce the tree to lists in document order, so expected values depend on the
 * order of the parts as well as on their content. The last test takes the longer way through
 * buildActionItemNode and back into an action.
 */
import type { Node } from "@tiptap/pm/model";
import { expect, test } from "vitest";
import type { ActionItem } from "@/api/types";
import { buildActionItemNode } from "@/shared/action-items/cards/build-action-item";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { actionItemsSchema as schema } from "@/shared/document/schema/document-schema";
import { buildCard } from "./build-card";
import type { ActionItemCardDescriptor } from "./card-descriptor";

/**
 * Noon UTC is still January 5 in zones from twelve hours behind to almost twelve ahead, so the
 * date expected below seldom depends on where the test runs.
 */
const ACCEPTED = { status: "accepted", acted_at: "2026-01-05T12:00:00Z" } as const;
const REJECTED = { ...ACCEPTED, status: "rejected" } as const;

function partsOf(card: Node, type: string): Node[] {
  const parts: Node[] = [];
  // The void matters: descendants skips the children of a node when its callback returns false,
  // which the bare comparison would do at the first node of another type.
  card.descendants((node) => void (node.type.name === type && parts.push(node)));
  return parts;
}

function cardOf(item: Partial<ActionItem>, descriptor: Partial<ActionItemCardDescriptor> = {}): Node {
  // The item is spread last, so a test can replace the id or action too. The header's link below
  // is taken from the merged item, which is how a result's url reaches it.
  const whole: ActionItem = { id: "one", action: { type: "issue_create" }, ...item };
  const card = { icon: "linear", allowUndo: true, builder: () => schema.node("zr_layout"), ...descriptor };
  return buildCard(schema, card, whole, {
    header: { text: "Create new issue", href: whole.result?.url },
    fields: [],
    footer: { submitActionText: "Create issue" },
  });
}

const buttonsOf = (card: Node) => partsOf(card, "zr_button").map(({ attrs }) => attrs.action);
const textsOf = (card: Node) => partsOf(card, "zr_card_text").map((text) => text.textContent);

// Each row gives the item, the descriptor and the expected button actions. A decided card that can
// be taken back has "undo" twice, once in its header and once outside it. The last row shows that
// allowUndo has no say over a rejected item.
test.each<[string, Partial<ActionItem>, Partial<ActionItemCardDescriptor>, string[]]>([
  ["an open one can be decided", {}, {}, ["reject", "accept"]],
  ["an accepted one can be taken back", { result: ACCEPTED }, {}, ["undo", "undo"]],
  ["unless its kind can't", { result: ACCEPTED }, { allowUndo: () => false }, []],
  [
    "but the service knows better",
    { result: ACCEPTED, display_allow_undo: true },
    { allowUndo: false },
    ["undo", "undo"],
  ],
  ["a rejected one can be taken up again", { result: REJECTED }, { allowUndo: false }, ["undo", "undo"]],
])("of proposed changes, %s", (_, item, descriptor, buttons) => {
  expect(buttonsOf(cardOf(item, descriptor))).toEqual(buttons);
});

test("a card says who decided and when, and leads only to addresses that may be followed", () => {
  const user = { id: "user_ana", email: "ana@northwind.example" } as NonNullable<
    ActionItem["result"]
  >["user"];
  const decided = cardOf({
    result: { ...ACCEPTED, ...(user && { user }), url: "https://linear.example/PLA-1" },
  });
  expect(textsOf(decided)).toEqual([
    "Create new issue",
    "Accepted by ana@northwind.example ",
    "· Jan 5, 2026",
  ]);
  expect(partsOf(decided, "zr_link")[0]?.attrs.href).toBe("https://linear.example/PLA-1");
  // REJECTED has no user, so this card also covers the name shown when nobody is known. Its
  // address must produce no link node at all, not a link with an empty href.
  const unsafe = cardOf({ result: { ...REJECTED, url: "javascript:alert(1)" } });
  expect(textsOf(unsafe)).toContain("Rejected by Unknown user ");
  expect(partsOf(unsafe, "zr_link")).toEqual([]);
});

test("the service's word for the submit button comes before the card's, and its fallback after it", () => {
  // The submit button is the last one of an open card, after "reject", hence at(-1).
  const submitText = (item: Partial<ActionItem>) => partsOf(cardOf(item), "zr_button").at(-1)?.attrs.label;
  expect(submitText({ display_submit_label: "Open it", display_accept_label: "Yes" })).toBe("Open it");
  expect(submitText({ display_accept_label: "Yes" })).toBe("Create issue");
});

test("an automation's card shows what it has and changes nothing by itself", () => {
  const action = {
    type: "agent_upsert",
    name: "Weekly",
    prompt: "* a\n* b",
    agent_reference: { url: "/agents/1" },
  };
  const card = buildActionItemNode(schema, { id: "one", action });
  expect(textsOf(card)[0]).toBe("Edit automation");
  // Nothing was edited, so the rebuilt action must equal the given one, including the list markers
  // in the prompt and the nested reference.
  expect(rebuildActionItemFromFields(card)?.action).toEqual(action);
});
