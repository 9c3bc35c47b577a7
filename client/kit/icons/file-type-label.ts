/** The first that fits counts. */
const LABELS: readonly (readonly [pattern: RegExp, label: string])[] = [
  [/^image\/|\.(png|jpe?g|gif|webp|svg|heic|avif)$/, "Image"],
  [/^video\/|\.(mp4|mov|webm|mkv)$/, "Video"],
  [/^audio\/|\.(mp3|wav|m4a|ogg|flac)$/, "Audio"],
  [/\/pdf|\.pdf$/, "PDF"],
  [/spreadsheet|ms-excel|\/csv|\.(csv|tsv|xlsx?|numbers)$/, "Spreadsheet"],
  [/presentation|ms-powerpoint|\.(pptx?|key)$/, "Presentation"],
  [/wordprocessing|msword|\.docx?$/, "Document"],
  [/\/html|\.html?$/, "HTML"],
  [/markdown|\.mdx?$/, "Markdown"],
  [/json|javascript|typescript|x-sh|\.(jsx?|tsx?|py|rb|go|rs|java|c|cpp|css|sh|ya?ml)$/, "Code"],
  [/zip|\.(zip|tar|gz|7z|rar)$/, "Archive"],
  [/^text\/|\.txt$/, "Text"],
];

/** What a kind of file is called in a word; empty for unknown kinds. */
export function fileTypeLabel(
  contentType: string | null | undefined,
  filename: string | null | undefined,
): string {
  // The patterns are written in lower case without an `i` flag, so `PLAN.PDF` fits only once it is
  // lower-cased.
  const marks = [contentType, filename].map((mark) => mark?.toLowerCase() ?? "");
  // Both marks are tried on one pattern before the next, so the earlier row wins whichever mark
  // fits it: `text/plain` with `notes.md` is "Markdown", as that row stands above "Text".
  const known = LABELS.find(([pattern]) => marks.some((mark) => pattern.test(mark)));
  return known?.[1] ?? "";
}
