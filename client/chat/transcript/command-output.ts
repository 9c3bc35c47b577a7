/*
 * Turns a command's result into stdout and stderr segments, led by a note when output was cut;
 * with nothing to show it gives undefined.
 */
import type { CommandOutput } from "@/api/types";
import type { OutputSegment } from "@/client/chat/stream/shell-output";

/** What a command printed, after a word on what is missing of it. */
export function commandOutputSegments(
  output: Omit<CommandOutput, "type"> | undefined,
): OutputSegment[] | undefined {
  if (!output) return undefined;
  const { truncated, saved_path: savedPath, stdout = "", stderr = "" } = output;
  const note = savedPath
    ? `Output truncated. Full output saved to ${savedPath}.\n`
    : "Output truncated; no full copy is available.\n";
  // With stdout "a" and stderr "b" the stderr segment becomes "\nb", so errors never run on from
  // an unfinished line.
  const needsBreak = stdout !== "" && !stdout.endsWith("\n");
  const segments: OutputSegment[] = [
    { stream: "stdout", text: truncated ? note : "" },
    { stream: "stdout", text: stdout },
    { stream: "stderr", text: stderr && (needsBreak ? `\n${stderr}` : stderr) },
  ];
  const written = segments.filter(({ text }) => text !== "");
  return written.length > 0 ? written : undefined;
}
