/*
 * Plays shell commands with live output, without starting a process. A command is announced as a
 * bash call, opened in turn.commands under the id of that call, printed to and ended. printLines
 * finishes the call after the last line, while serverInBackground finishes it first and lets a
 * timer print on after the script has returned.
 */
import type { CommandOutput, ToolResultEntry } from "@/api/types";
import type { Turn } from "../turn";

const SUITES = ["editor", "sync", "search", "importer", "meetings", "sharing", "queue", "accounts"] as const;

const LONG_COMMAND_MS = 20_000;
const SERVER_LINE_MS = 1000;
const SERVER_LINES = 30;

/** A command that prints for a while. */
export async function longCommand(turn: Turn): Promise<void> {
  // The numbers follow from the position: editor at 0 has 12 tests, importer at 3 has 12 + 3 * 7 =
  // 33. Eight suites with two lines and the extra one make 17 lines, about 1.2 seconds apart.
  const lines = SUITES.flatMap((suite, index) => [
    suite,
    `  ✓ ${12 + index * 7} tests passed`,
    ...(suite === "importer" ? ["  ! 1 test was slow (2.4 s)"] : []),
  ]);
  await turn.think("The quickest way to know is to run the tests.");
  await printLines(turn, "Running the tests", "npm test", lines, LONG_COMMAND_MS);
  await turn.say(
    "All tests pass. One of the importer's takes over two seconds: worth a look, but no reason to wait.",
  );
}

/** A command that goes on printing after the assistant has turned to something else. */
export async function serverInBackground(turn: Turn): Promise<void> {
  const line = "npm run preview";
  const callId = await turn.call("bash", { command: line, tool_caption: "Starting the preview" });
  const command = turn.commands.start(callId, line);
  command.print("Listening on port 3000\n");
  // Holds what has been printed up to now. Lines from the timer go to the command alone and are
  // not added to this result.
  const output = commandOutput({
    command: line,
    stdout: "Listening on port 3000\n",
    continues_in_background: true,
  });
  await turn.finish({ callId, name: "bash", output: [output] });

  let printed = 0;
  const timer = setInterval(() => {
    printed += 1;
    command.print(`GET /canvases 200 in ${8 + (printed % 5)} ms\n`);
    // The count is compared after printing, so the thirtieth line still appears before the timer
    // stops and the command ends, some thirty seconds after the start.
    if (printed < SERVER_LINES) return;
    clearInterval(timer);
    command.end();
  }, SERVER_LINE_MS);
  // Keeps the timer from holding the Node process open when nothing else is left to do.
  timer.unref();
  await turn.say("The preview is running. I leave it on for a while.");
}

/** Runs a command whose lines come one after the other. */
export async function printLines(
  turn: Turn,
  caption: string,
  line: string,
  lines: readonly string[],
  durationMs: number,
): Promise<void> {
  const callId = await turn.call("bash", { command: line, tool_caption: caption });
  turn.commit();
  const command = turn.commands.start(callId, line);
  try {
    for (const each of lines) {
      // The time is shared out evenly, with the wait before the line. With no lines the loop is
      // skipped, and nothing is divided by zero.
      await turn.pause(durationMs / lines.length);
      command.print(`${each}\n`);
    }
  } finally {
    // Ends the command even if a pause throws, so that it doesn't stay open as running.
    command.end();
  }
  const output = commandOutput({ command: line, stdout: lines.map((each) => `${each}\n`).join("") });
  await turn.finish({ callId, name: "bash", output: [output] });
}

/**
 * The output is spread last, so a caller can replace the defaults for stderr and truncated.
 */
export function commandOutput(output: Omit<CommandOutput, "type">): ToolResultEntry {
  return { type: "tool_output", output: { type: "command_output", stderr: "", truncated: false, ...output } };
}
