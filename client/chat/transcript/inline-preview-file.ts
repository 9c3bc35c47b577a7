import type { FileRecord } from "@/api/types";
import { fileKind } from "@/client/previews/files/file-kind";

/** Files whose first page tells more than their name. Pictures are shown themselves. */
const PREVIEWED = /\.(?:pdf|html?|md|csv|xlsx?|docx?|pptx?)$/i;
const PREVIEWED_TYPES = /^(?:application\/pdf|text\/(?:html|markdown|csv))(?:;|$)/;

/** Whether a file that the assistant shows gets a card with a look into it. */
export function isInlinePreviewFile({ filename, content_type }: FileRecord): boolean {
  return PREVIEWED.test(filename) || PREVIEWED_TYPES.test(content_type ?? "");
}

/** Whether people can use the preview itself: a page scrolls in its card. */
export function isInteractivePreview(file: FileRecord): boolean {
  return fileKind(file) === "html";
}
