import type { AnnotationTarget, FileRecord } from "@/api/types";

/** Files that their preview shows as a document with pages, not as a page of the web. */
const PAGED_DOCUMENT = /wordprocessingml|\.docx$/i;

/** Says in few words where in a file an annotation points. */
export function formatAnnotationTargetLabel(
  target: AnnotationTarget,
  file: Pick<FileRecord, "content_type" | "filename">,
): string {
  switch (target.type) {
    case "pdf_point":
    case "pdf_region":
      return placeLabel("Page", target.page_number);
    case "presentation_region":
      return placeLabel("Slide", target.slide_label);
    case "spreadsheet_cell":
      return placeLabel("Cell", target.cell_label);
    case "spreadsheet_range":
      return placeLabel("Range", target.range_label);
    case "html_element":
      return documentPlaceLabel(target, file, "element") ?? elementLabel(target.element?.selector);
    case "html_region":
      return documentPlaceLabel(target, file, "region") ?? "HTML region";
    case "text_range":
      return lineLabel(target);
    default:
      return "Marked place";
  }
}

/**
 * Only null and undefined count as missing, and then the kind stands alone: a page region without
 * a number reads "Page".
 */
function placeLabel(kind: string, place: string | number | null | undefined): string {
  return place === undefined || place === null ? kind : `${kind} ${place}`;
}

function documentPlaceLabel(
  { document_page_number: page }: AnnotationTarget,
  { content_type, filename }: Pick<FileRecord, "content_type" | "filename">,
  kind: "element" | "region",
): string | undefined {
  // Either the content type or the name is enough. Undefined hands the choice back to the caller,
  // whose ?? then takes the HTML wording.
  if (!PAGED_DOCUMENT.test(content_type ?? "") && !PAGED_DOCUMENT.test(filename)) return undefined;
  // Page 4 gives "Page 4"; a missing page, or 0, gives "Document element" or "Document region".
  return page ? placeLabel("Page", page) : `Document ${kind}`;
}

function elementLabel(selector: unknown): string {
  return typeof selector === "string" && selector !== "" ? `Element ${selector}` : "HTML element";
}

function lineLabel({ start_line: start, end_line: end }: AnnotationTarget): string {
  return start === end ? placeLabel("Line", start) : `Lines ${start}-${end}`;
}
