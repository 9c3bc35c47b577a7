import type { FileRecord } from "@/api/types";

/** How a file is shown in place; nothing for those that are saved and opened elsewhere. */
type PreviewKind = "picture" | "film" | "page" | "markdown" | "text" | undefined;

const PICTURE_TYPES = /^image\/(png|jpeg|gif|webp|avif|svg\+xml|bmp)$/;
const FILM = /^video\/|\.(mp4|webm|mov)$/;
const PAGE = /^text\/html$|\.html?$/;
const MARKDOWN = /^text\/markdown$|\.mdx?$/;
const TEXT =
  /^text\/|^application\/(json|xml|yaml|javascript|typescript|x-sh)$|[+]json$|\.(txt|log|csv|tsv|json|xml|ya?ml|toml|css|s?css|jsx?|tsx?|mjs|py|rb|go|rs|java|kt|c|cc|cpp|h|hpp|sh|sql)$/;

/** Longer texts would hold up the page. */
export const MAX_TEXT_BYTES = 1_048_576;

export function previewKind({ content_type, filename }: FileRecord): PreviewKind {
  const marks = [content_type?.split(";")[0]?.trim(), filename].map((mark) => mark?.toLowerCase() ?? "");
  const isOneOf = (pattern: RegExp) => marks.some((mark) => pattern.test(mark));
  if (isOneOf(PICTURE_TYPES)) return "picture";
  if (isOneOf(FILM)) return "film";
  if (isOneOf(PAGE)) return "page";
  if (isOneOf(MARKDOWN)) return "markdown";
  return isOneOf(TEXT) ? "text" : undefined;
}
