/*
 * Passes catalogues to `readDriverTools` as JSON text and pins down which ones are refused and
 * with which message.
 */
import { expect, test } from "vitest";
import { readDriverTools } from "./driver-catalogue";

/**
 * A tool that passes, so a case that changes one field of it is refused for that field.
 */
const click = { name: "click", description: "Click", inputSchema: {} };

test.each([
  ["no tools", { tools: [] }, "Cua Driver returned no tool catalog"],
  ["something else", "tools", "Cua Driver returned no tool catalog"],
  ["a schema that is a list", [{ ...click, inputSchema: [] }], "Cua Driver returned an invalid tool catalog"],
  ["no description", [{ ...click, description: undefined }], "Cua Driver returned an invalid tool catalog"],
  ["a name twice", [click, click], "Cua Driver returned duplicate or empty tool names"],
  ["a tool without a name", [{ ...click, name: "" }], "Cua Driver returned duplicate or empty tool names"],
])("a catalogue with %s is refused", (_, catalogue, message) => {
  // Stringifying drops a field that is undefined, so the case without a description arrives with
  // the key missing.
  expect(() => readDriverTools(JSON.stringify(catalogue))).toThrow(message);
});

test("a catalogue may be the bare list", () => {
  expect(readDriverTools(JSON.stringify([click]))).toEqual(
    readDriverTools(JSON.stringify({ tools: [click] })),
  );
});
