/*
 * Checks through blockWords how the place of a remark is put into words, one row for each kind of
 * target.
 */
import { expect, test } from "vitest";
import type { AnnotationTarget } from "@/api/types";
import type { ServiceContext } from "../../context";
import { blockWords } from "./message-words";

test.each<[string, AnnotationTarget]>([
  ["sheet “Tours”, cell B7", { type: "spreadsheet_cell", sheet_name: "Tours", cell_label: "B7" }],
  ["sheet “Tours”, cells B2:D7", { type: "spreadsheet_range", sheet_name: "Tours", range_label: "B2:D7" }],
  ["slide 2", { type: "presentation_region", slide_label: "2" }],
  ["page 3", { type: "pdf_point", page_number: 3 }],
  [
    "lines 2 to 4, “two weeks”",
    { type: "text_range", start_line: 2, end_line: 4, selected_text: "two weeks" },
  ],
  ["page 1, element h1", { type: "html_element", document_page_number: 1, element: { selector: "h1" } }],
])("a model reads that a remark is on %s", (place, target) => {
  const block = { type: "chat_message_annotation", message_id: "message_1", body: "Why?", target } as const;
  // A remark on an earlier message needs neither the store nor the readers, so empty objects do
  // for both.
  const words = blockWords({} as ServiceContext, block as never, {} as never);
  // The comparison is exact, so it also holds the order of the places and the comma before the
  // first one.
  expect(words).toBe(`[A remark on an earlier message, ${place}: Why?]`);
});
