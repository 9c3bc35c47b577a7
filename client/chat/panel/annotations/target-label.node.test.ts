/*
 * Checks the wording of annotation labels row by row, each row pairing an expected label with a
 * target and the file it lies in. HTML targets appear both with a web page and with a paged
 * document, since the file decides between the two wordings.
 */
import { expect, test } from "vitest";
import { formatAnnotationTargetLabel } from "./target-label";

const page = { filename: "page.html", content_type: "text/html" };
/**
 * With no content type, only the name can mark this as a paged document, and its capitals need a
 * match that ignores case.
 */
const letter = { filename: "Letter.DOCX", content_type: null };
const title = { selector: "h1.title" };

test.each([
  ["Page 3", { type: "pdf_region", page_number: 3 }, page],
  ["Slide 12", { type: "presentation_region", slide_label: "12" }, page],
  ["Cell C4", { type: "spreadsheet_cell", cell_label: "C4" }, page],
  ["Range A1:C4", { type: "spreadsheet_range", range_label: "A1:C4" }, page],
  ["Line 12", { type: "text_range", start_line: 12, end_line: 12 }, page],
  ["Lines 12-20", { type: "text_range", start_line: 12, end_line: 20 }, page],
  ["Element h1.title", { type: "html_element", element: title, document_page_number: 4 }, page],
  ["HTML element", { type: "html_element", element: {} }, page],
  ["HTML region", { type: "html_region" }, page],
  ["Page 4", { type: "html_element", element: title, document_page_number: 4 }, letter],
  ["Document element", { type: "html_element", element: title }, letter],
  ["Document region", { type: "html_region" }, letter],
  ["Marked place", { type: "hologram" }, page],
])("a comment says where it points: %s", (label, target, file) => {
  expect(formatAnnotationTargetLabel(target, file)).toBe(label);
});
