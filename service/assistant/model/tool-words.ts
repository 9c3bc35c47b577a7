import type { ChatToolResultBlock, CommandOutput } from "@/api/types";
import { asMaterial } from "../tools/material";

/** A model reads no more of one result: the rest of its context is for the conversation. */
const LONGEST_RESULT = 100_000;

/** A tool's result as a model reads it: its texts, and what commands printed. */
export function resultWords({ content, tool_use_id }: ChatToolResultBlock): string {
  const words = content.flatMap((entry) => {
    if (entry.type === "text") return entry.text;
    return "type" in entry.output && entry.output.type === "command_output"
      ? commandWords(entry.output, tool_use_id)
      : [];
  });
  const text = words.join("\n");
  if (text.length <= LONGEST_RESULT) return text || "Done.";
  const half = LONGEST_RESULT / 2;
  return `${text.slice(0, half)}\n[… ${text.length - LONGEST_RESULT} characters left out …]\n${text.slice(-half)}`;
}

/** Commands print what pages and files say. The call's id marks it: always the same, and known to none of them. */
function commandWords(
  { stdout, stderr, truncated, saved_path, continues_in_background }: CommandOutput,
  callId: string,
): string {
  const printed = [stdout, stderr && `On the error output:\n${stderr}`].filter(Boolean).join("\n");
  return [
    printed && asMaterial("command", printed, callId),
    truncated && `[The output was cut.${saved_path ? ` All of it lies in ${saved_path}.` : ""}]`,
    continues_in_background && "[The command goes on in the background.]",
  ]
    .filter(Boolean)
    .join("\n");
}
