/**
 * Finds the content type to give a file: the browser's own where there is one, else one by
 * extension, else general binary.
 */
const PLAIN_TEXT = "c cc cpp css go h hpp java js jsx kt mjs py rb rs scss sh sql ts tsx txt".split(" ");

/** Browsers know no type for many a text file. */
const CONTENT_TYPES: Readonly<Record<string, string>> = {
  csv: "text/csv",
  html: "text/html",
  json: "application/json",
  md: "text/markdown",
  pdf: "application/pdf",
  xml: "application/xml",
  yaml: "application/yaml",
  yml: "application/yaml",
  ...Object.fromEntries(PLAIN_TEXT.map((extension) => [extension, "text/plain"])),
};

export function guessContentType({ name, type }: Pick<File, "name" | "type">): string {
  if (type.trim()) return type;
  const extension = /\.([^.]+)$/.exec(name)?.[1]?.toLowerCase() ?? "";
  // An own-property check: for a file named `a.constructor` a plain lookup would find what the
  // table inherits from Object.
  return Object.hasOwn(CONTENT_TYPES, extension)
    ? (CONTENT_TYPES[extension] as string)
    : "application/octet-stream";
}
