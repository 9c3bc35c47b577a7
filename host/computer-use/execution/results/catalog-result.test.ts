/*
 * Gives catalogResult one operation that is offered and one that isn't, and compares the whole
 * structured answer, so that an extra field would fail the test too.
 */
import { expect, test } from "vitest";
import { catalogResult } from "./catalog-result";

test("the assistant is offered what is safe, without the file that a picture could be written to", () => {
  const inputSchema = {
    $schema: "https://json-schema.org/draft/2020-12/schema",
    type: "object",
    properties: { pid: { type: "number" }, screenshot_out_file: { type: "string" } },
    required: ["pid"],
  };
  const tool = { description: "", inputSchema };
  const { text, structured } = catalogResult({
    version: "1.2.3",
    tools: [
      { ...tool, name: "get_window_state", annotations: { readOnlyHint: true } },
      { ...tool, name: "run_command" },
    ],
  });
  expect(text).toContain("Cua Driver 1.2.3.");
  // run_command is gone because its name isn't on the list of offered operations. The schema has
  // lost $schema and screenshot_out_file, while pid stays both described and required.
  expect(structured).toEqual({
    version: "1.2.3",
    tools: [
      {
        name: "get_window_state",
        description: "",
        inputSchema: { type: "object", properties: { pid: { type: "number" } }, required: ["pid"] },
        read_only: true,
        annotations: { readOnlyHint: true },
      },
    ],
  });
});
