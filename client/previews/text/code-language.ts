/** Names without an ending, and endings that the highlighter doesn't know as a language. */
const LANGUAGES: Readonly<Record<string, string>> = {
  dockerfile: "dockerfile",
  makefile: "makefile",
  mts: "typescript",
  cts: "typescript",
  vue: "xml",
  jsonl: "json",
  conf: "ini",
  env: "bash",
};

/** The language that a file is written in, as the highlighter may know it. Its name tells more than its type. */
export function codeLanguage(fileName: string, contentType: string): string {
  const ending = fileName.toLowerCase().split(".").at(-1) ?? "";
  if (ending in LANGUAGES) return LANGUAGES[ending] ?? ending;
  if (fileName.includes(".")) return ending;
  const [type = ""] = contentType.toLowerCase().split(";");
  return type.trim().replace(/^.*[/+](x-)?/, "");
}
