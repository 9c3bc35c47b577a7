import type { CommandOutput, ToolResultEntry } from "@/api/types";

/** A model reads no more of one result: the rest of its context is for the conversation. */
const LONGEST_RESULT = 100_000;

/** What a model reads of a tool's result: its texts, and what commands printed. */
export function resultWords(content: readonly ToolResultEntry[]): string {
  const words = content.flatMap((entry) => {
    if (entry.type === "text") return entry.text;
    return "type" in entry.output && entry.output.type === "command_output" ? commandWords(entry.output) : [];
  });
  const text = words.join("\n");
  if (text.length <= LONGEST_RESULT) return text || "Done.";
  const half = LONGEST_RESULT / 2;
  return `${text.slice(0, half)}\n[… ${text.length - LONGEST_RESULT} characters left out …]\n${text.slice(-half)}`;
}

function commandWords({
  stdout,
  stderr,
  truncated,
  saved_path,
  continues_in_background,
}: CommandOutput): string {
  return [
    stdout,
    stderr && `On the error output:\n${stderr}`,
    truncated && `[The output was cut.${saved_path ? ` All of it lies in ${saved_path}.` : ""}]`,
    continues_in_background && "[The command goes on in the background.]",
  ]
    .filter(Boolean)
    .join("\n");
}
