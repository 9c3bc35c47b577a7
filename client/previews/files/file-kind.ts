import type { FileRecord } from "@/api/types";

/** How a stored file is shown. */
export type FileKind =
  "pdf" | "word-document" | "spreadsheet" | "presentation" | "html" | "markdown" | "image" | "video" | "text";

/** Names and content types of each kind, the first that fits. Some systems take TypeScript for films (MP2T). */
const KINDS: readonly (readonly [kind: FileKind, name: RegExp, contentType: RegExp])[] = [
  ["pdf", /\.pdf$/, /^application\/pdf$/],
  ["word-document", /\.docx$/, /wordprocessingml\.document$/],
  [
    "spreadsheet",
    /\.(xlsx|ods|csv|tsv)$/,
    /spreadsheetml\.sheet$|opendocument\.spreadsheet$|^text\/(csv|tab-sep)/,
  ],
  ["presentation", /\.pptx$/, /presentationml\.presentation$/],
  ["html", /\.html?$/, /^text\/html$/],
  ["markdown", /\.(md|mdx|markdown)$/, /^text\/(x-)?markdown$/],
  ["image", /\.(png|jpe?g|gif|webp|avif|svg|bmp)$/, /^image\/(png|jpeg|gif|webp|avif|svg\+xml|bmp)$/],
  ["video", /\.(mp4|m4v|webm|mov)$/, /^video\/(?!mp2t$)/],
  [
    "text",
    /\.(txt|log|jsonl?|xml|ya?ml|toml|ini|conf|env|css|s[ac]ss|less|[cm]?[jt]sx?|vue|py|rb|go|rs|java|kt|swift|php|pl|r|lua|cs?|cc|cpp|h|hpp|sh|bash|zsh|ps1|sql|graphql|proto|diff|patch|srt|vtt|ics)$|^(dockerfile|makefile|licen[cs]e|readme|\.gitignore)$/,
    /^text\/|^application\/(json|xml|yaml|x-yaml|toml|sql|javascript|typescript|x-sh)$|[+](json|xml)$/,
  ],
];

/** Nothing for files that are saved and opened elsewhere. */
export function fileKind({
  filename,
  content_type,
}: Pick<FileRecord, "filename" | "content_type">): FileKind | undefined {
  const name = filename.toLowerCase();
  const contentType = content_type?.split(";")[0]?.trim().toLowerCase() ?? "";
  const byType = KINDS.find(([, , pattern]) => pattern.test(contentType))?.[0];
  // Of files that travel as plain text the name tells more.
  if (byType && byType !== "text") return byType;
  return KINDS.find(([, pattern]) => pattern.test(name))?.[0] ?? byType;
}

const MIB = 1024 * 1024;

/** What is read whole in the window, and from what size on that would hold people up. */
const INLINE_LIMITS_BYTES: Partial<Record<FileKind, number>> = {
  pdf: 100 * MIB,
  spreadsheet: 25 * MIB,
  presentation: 100 * MIB,
  markdown: 5 * MIB,
  text: 10 * MIB,
};

/** The size up to which files of this kind are shown in place; nothing where any size is. */
export function inlineLimitBytes(file: FileRecord): number | undefined {
  const kind = fileKind(file);
  return kind && INLINE_LIMITS_BYTES[kind];
}

export function exceedsInlineLimit(file: FileRecord): boolean {
  return (file.size ?? 0) > (inlineLimitBytes(file) ?? Number.POSITIVE_INFINITY);
}
