import { expect, test } from "vitest";
import { formatPayload } from "./format-payload";

test.each([
  [
    '{"a":[1,{"b":"c: {,} \\" d"}],"e":{}}',
    '{\n  "a": [\n    1,\n    {\n      "b": "c: {,} \\" d"\n    }\n  ],\n  "e": {}\n}',
  ],
  ['{ "id": 12345678901234567890, "price": 1.10 }', '{\n  "id": 12345678901234567890,\n  "price": 1.10\n}'],
  ["[ ]", "[]"],
  ["Hello, {you}", "Hello, {you}"],
  ['{"cut": ', '{"cut": '],
  ["42", "42"],
])("what came in is set to be read, and says the same: %s", (payload, shown) => {
  expect(formatPayload(payload)).toBe(shown);
});
