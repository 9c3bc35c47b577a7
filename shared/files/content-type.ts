/**
 * Settles a file's content type: a type that came with the file wins, and otherwise the name's
 * last extension is looked up in a table.
 */
const PLAIN_TEXT = "c cc cpp css go h hpp java js jsx kt mjs py rb rs scss sh sql ts tsx txt".split(" ");

/** Browsers know no type for many a text file. */
const CONTENT_TYPES: Readonly<Record<string, string>> = {
  csv: "text/csv",
  docx: "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
  gif: "image/gif",
  html: "text/html",
  jpeg: "image/jpeg",
  jpg: "image/jpeg",
  json: "application/json",
  md: "text/markdown",
  pdf: "application/pdf",
  png: "image/png",
  pptx: "application/vnd.openxmlformats-officedocument.presentationml.presentation",
  svg: "image/svg+xml",
  webp: "image/webp",
  xlsx: "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet",
  xml: "application/xml",
  yaml: "application/yaml",
  yml: "application/yaml",
  zip: "application/zip",
  ...Object.fromEntries(PLAIN_TEXT.map((extension) => [extension, "text/plain"])),
};

export function guessContentType({ name, type = "" }: { name: string; type?: string }): string {
  if (type.trim()) return type;
  // Only what follows the last dot counts, in lower case: "Notes.v2.MD" gives "md", and a name
  // without a dot gives "".
  const extension = /\.([^.]+)$/.exec(name)?.[1]?.toLowerCase() ?? "";
  // Own keys only: a file named "x.constructor" would otherwise find what every object inherits.
  return Object.hasOwn(CONTENT_TYPES, extension)
    ? (CONTENT_TYPES[extension] as string)
    : "application/octet-stream";
}
