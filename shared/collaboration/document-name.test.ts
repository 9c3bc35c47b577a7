/*
 * Pins the encoded name of a shared document to its exact JSON, and checks that parsing restores
 * the document or refuses the text.
 */
import { expect, test } from "vitest";
import {
  buildCollaborationDocumentName as build,
  parseCollaborationDocumentName as parse,
} from "./document-name";

const canvas = { orgId: "org_1", canvasId: "memo_1" };

test.each([
  [{ ...canvas, isActionItems: false }, '{"orgId":"org_1","memoId":"memo_1","isActionItems":false}'],
  [{ ...canvas, isActionItems: true }, '{"orgId":"org_1","memoId":"memo_1","isActionItems":true}'],
  [
    { ...canvas, isActionItems: true, actionItemId: "item_1" },
    '{"orgId":"org_1","memoId":"memo_1","isActionItems":true,"actionItemId":"item_1"}',
  ],
])("each document has one name", (document, json) => {
  // Comparing text instead of objects makes a changed key order fail too, though parsing would
  // still succeed.
  expect(atob(build(document))).toBe(json);
  expect(parse(build(document))).toEqual(document);
});

test("only an action item's own document names an item", () => {
  const content = { ...canvas, isActionItems: false };
  expect(build({ ...content, actionItemId: "item_1" })).toBe(build(content));
  expect(build({ ...canvas, isActionItems: true, actionItemId: "" })).toBe(
    build({ ...canvas, isActionItems: true }),
  );
  // Written by hand because the builder leaves out an empty item id; the parser has to drop it as
  // well.
  const unnamed = btoa('{"orgId":"o","memoId":"m","isActionItems":true,"actionItemId":""}');
  expect(parse(unnamed)).toEqual({ orgId: "o", canvasId: "m", isActionItems: true });
});

test.each(['{"orgId":"o","memoId":"m","isActionItems":"true"}', '{"orgId":"","memoId":"m"}', "null", "no"])(
  "%s isn't a document's name",
  (text) => {
    // The message quotes the text as it was received, still in base64.
    expect(() => parse(btoa(text))).toThrow(`Got: ${btoa(text)}`);
  },
);
