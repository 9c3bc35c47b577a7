/*
 * Shows where checkBodyParts draws its line: texts pass at any length and with any signs in them,
 * while tens of thousands of small values are refused.
 */
import { expect, test } from "vitest";
import { USUAL_BODY_PARTS } from "../contract/contract";
import { checkBodyParts } from "./body-size";

const MANY = 30_000;

test.each([
  ["a table", { text: "a,b,[c],{d}\n".repeat(MANY) }],
  ["quotes and backslashes", { text: '"\\",[\\\\"'.repeat(MANY), others: ["\\", ","] }],
  ["a long list", Array(15_000).fill(1)],
])("%s can be sent, however long it is", (_, body) => {
  expect(() => checkBodyParts(JSON.stringify(body), USUAL_BODY_PARTS)).not.toThrow();
});

// Half as many objects suffice: each brings a brace, a bracket and a comma, so 15,000 make 45,000
// parts.
test.each([
  ["numbers", Array(MANY).fill(1)],
  ["fields behind a text that ends in a backslash", { text: "\\", ...Array(MANY).fill("") }],
  ["objects", Array(MANY / 2).fill({ a: [] })],
])("as many %s as would hold up everybody can't", (_, body) => {
  expect(() => checkBodyParts(JSON.stringify(body), USUAL_BODY_PARTS)).toThrow("too many parts");
});
