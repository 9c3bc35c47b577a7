/** Names without an ending, and endings that the highlighter doesn't know as a language. */
const LANGUAGES: ReadonlyMap<string, string> = new Map([
  ["dockerfile", "dockerfile"],
  ["makefile", "makefile"],
  ["mts", "typescript"],
  ["cts", "typescript"],
  ["vue", "xml"],
  ["jsonl", "json"],
  ["conf", "ini"],
  ["env", "bash"],
]);

/** The language that a file is written in, as the highlighter may know it. Its name tells more than its type. */
export function codeLanguage(fileName: string, contentType: string): string {
  const ending = fileName.toLowerCase().split(".").at(-1) ?? "";
  const known = LANGUAGES.get(ending);
  if (known || fileName.includes(".")) return known ?? ending;
  const [type = ""] = contentType.toLowerCase().split(";");
  return type.trim().replace(/^.*[/+](x-)?/, "");
}
