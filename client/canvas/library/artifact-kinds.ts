/**
 * The kinds of files that the assistant can make from the library, in the menu's order. File name and type give the
 * icon.
 */
export const ARTIFACT_KINDS = [
  { key: "document", label: "Document", contentType: "text/markdown", filename: "document.md" },
  { key: "spreadsheet", label: "Spreadsheet", contentType: "text/csv", filename: "spreadsheet.csv" },
  {
    key: "presentation",
    label: "Presentation",
    contentType: "application/vnd.openxmlformats-officedocument.presentationml.presentation",
    filename: "presentation.pptx",
  },
  { key: "web_page", label: "Web page", contentType: "text/html", filename: "page.html" },
] as const;

export type ArtifactKind = (typeof ARTIFACT_KINDS)[number]["key"];
