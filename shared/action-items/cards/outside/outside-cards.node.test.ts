/*
 * Checks the cards for outside systems from the action to the finished nodes, and for tool calls
 * back again. Test cards are built from plain actions, then searched for nodes by type name. The
 * last test also edits a card's text and rebuilds the action from it, which shows that values keep
 * their kinds on the way through the text fields.
 */
import type { Node } from "@tiptap/pm/model";
import { expect, test } from "vitest";
import type { ActionItem } from "@/api/types";
import { buildTestCard, cardParts } from "@/client/testing/card-parts";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { actionItemsSchema as schema } from "@/shared/document/schema/document-schema";
import { toolArguments } from "./tool-arguments";

type Action = ActionItem["action"];

const REF = "https://helpdesk.example/hours";

test.each<[name: string, tooltip: string, action: Action, more?: Partial<ActionItem>]>([
  ["MCP Agent", "Open", { type: "mcp_apply_change", ref: REF }],
  ["Desk Agent", "Open in Desk", { type: "mcp_apply_change", ref: REF }, { target_system: "Desk" }],
  [
    "Google Docs • Letter",
    "Open in Google Docs",
    {
      type: "google_workspace_apply_change",
      system_name: "Google Docs",
      ref_label: "Letter",
      system_url: REF,
    },
  ],
])("a change elsewhere is called “%s”, and its link “%s”", (name, tooltip, action, more) => {
  const card = buildTestCard(action, more);
  expect(cardParts(card, "zr_card_text")[0]?.textContent).toBe(name);
  // The address comes from `ref` in the MCP cases and from `system_url` in the Google one, which
  // has no `ref`.
  expect(cardParts(card, "zr_link")[0]?.attrs).toMatchObject({ href: REF, tooltip });
});

test("texts can be compared only where both are there, and nobody decides on a withdrawn change", () => {
  // Buttons are listed in the order in which they stand in the card, so the expectations below
  // check their order too.
  const actionsOf = (action: Action) =>
    cardParts(buildTestCard(action), "zr_button").map(({ attrs }) => attrs.action);
  const change = { type: "mcp_apply_change", diff_to: "new" };
  expect(actionsOf(change)).toEqual(["reject", "accept"]);
  expect(actionsOf({ ...change, diff_from: "old" })).toEqual(["view-diff", "reject", "accept"]);
  expect(actionsOf({ type: "deprecated_redacted", reason: "Done" })).toEqual([]);
});

/**
 * `more` is spread last, so a case can turn `editable` off.
 */
const argument = (key: string, kind: string, more: object = {}) => ({ key, kind, editable: true, ...more });

test("arguments of a tool can be changed only where the change finds its way back", () => {
  // Parsed from JSON on purpose: there "__proto__" becomes a property of its own, while in an
  // object literal it would set the prototype.
  const values = JSON.parse('{"a.b": 1, "c": {"d": 2}, "__proto__": 3, "list": [1], "kept": 4}');
  const fields = [
    argument("a.b", "text"),
    argument("c.d", "text"),
    argument("__proto__", "text"),
    argument("c.constructor.name", "text"),
    argument("list", "json"),
    argument("kept", "text", { editable: false }),
    "no description",
  ];
  const found = toolArguments({ type: "mcp_tool_call", arguments: values, argument_fields: fields });
  // "a.b" exists under just that name, but as a path it would lead to `b` inside `a`, so it can
  // only be looked at. "c.d" does lead to 2 and gets a path. "c.constructor.name" gives no text,
  // so nothing inherited shows through. The bare string has no `key` and is dropped.
  expect(found.map(({ text, path }) => [text, path])).toEqual([
    ["1", undefined],
    ["2", "arguments.c.d"],
    ["3", undefined],
    ["", undefined],
    ["[\n  1\n]", undefined],
    ["4", undefined],
  ]);
  expect(toolArguments({ type: "mcp_tool_call" })).toEqual([]);
});

test("a tool is called with the kinds of values that it knows", () => {
  // The values don't fit their kinds neatly: `notify` is a string, `channel` is null, and `limit`
  // is described but not given.
  const action = {
    type: "mcp_tool_call",
    arguments: { hours: 5, notify: "true", channel: null },
    argument_fields: [
      argument("hours", "number"),
      argument("limit", "integer"),
      argument("notify", "boolean"),
      argument("channel", "enum", { options: ["mail", "phone"] }),
    ],
  };
  const card = buildTestCard(action);
  // The string "true" doesn't tick the box; only the display is affected, as the next check shows.
  expect(cardParts(card, "zr_checkbox")[0]?.attrs.checked).toBe(false);
  // A card that nobody touched must give back the same action: `notify` stays a string, `channel`
  // stays null and no `limit` is added.
  expect(rebuildActionItemFromFields(card)?.action).toEqual(action);

  const changed = (path: string, text: string) => {
    // ProseMirror nodes can't be changed in place, so the tree is copied with new content in the
    // one field. Text nodes are returned as they are, because `type.create` throws for them, and
    // an emptied field gets null for the same reason as elsewhere: there are no empty text nodes.
    const write = (node: Node): Node =>
      node.type.name === "zr_text" && node.attrs.mappedAttr === `arguments.${path}`
        ? node.type.create(node.attrs, text ? schema.text(text) : null)
        : node.isText
          ? node
          : node.type.create(node.attrs, node.children.map(write));
    return rebuildActionItemFromFields(write(card))?.action.arguments;
  };
  expect(changed("hours", "7")).toEqual({ ...action.arguments, hours: 7 });
  // A number that is cleared becomes null, neither 0 nor an empty string.
  expect(changed("hours", "")).toEqual({ ...action.arguments, hours: null });
  // A value typed for an argument that the call lacked is added to it, as a number.
  expect(changed("limit", "20")).toEqual({ ...action.arguments, limit: 20 });
});
