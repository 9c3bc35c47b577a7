/*
 * Runs a command in the chat's sandbox and turns what it printed and how it ended into an answer.
 * start launches it and passes each piece of output both to the kept ends, which the model reads,
 * and to the display for those who watch. run sets the time limit and waits for the end, or for a
 * short beginning if the command goes on in the background. A time limit, an abort, a viewer's
 * stop and too much output all go through the same stop, which notes a reason and ends the
 * process.
 */
import { setTimeout as wait } from "node:timers/promises";
import { z } from "zod";
import type { CommandOutput } from "@/api/types";
import { canWriteFor, chatForCommands } from "../../rights/chats";
import type { CommandEnd, OutputStream } from "../../sandbox/run-command";
import { withheldNotice } from "../../sandbox/secret-variables";
import { keepEnds } from "./keep-ends";
import { defineTool, type ToolAnswer, type ToolCall } from "./tool";

const DEFAULT_SECONDS = 120;
const MAX_SECONDS = 900;
const BACKGROUND_SECONDS = 1800;
/** So long a command shows how it begins before it is left to itself. */
const BEGINNING_MS = 3000;

/** So many characters of a command's output, and as many of its errors, stay in the chat. */
const KEPT_LETTERS = 40_000;
/** Whoever watches sees no more than this. */
const SHOWN_LETTERS = 200_000;
/** A command that prints more is stopped: it would keep the service from everybody else. */
const MOST_LETTERS = 20_000_000;

export const bash = defineTool({
  name: "bash",
  description: `Runs a command with bash in this chat's sandbox, a folder of its own on a Linux machine.
- The canvas's text lies there as canvas.md, with the files beside it. These are copies: changes to them don't change the canvas. Give a file to people with create_file.
- Each command starts anew in that folder. Only files stay.
- Web addresses are reached only as far as the organization allows, by way of the proxy that the environment names.`,
  input: z.object({
    command: z.string().min(1),
    timeout_seconds: z
      .number()
      .int()
      .min(1)
      .max(MAX_SECONDS)
      .optional()
      .describe(`${DEFAULT_SECONDS} if not given`),
    in_background: z
      .boolean()
      .optional()
      .describe(
        "Goes on after this call, for half an hour at most. Later commands reach it by files only: let it write into one to read on",
      ),
    stop_background: z.boolean().optional().describe("First stops all that this chat runs in the background"),
  }),
  changes: "other things",
  isOffered: ({ service, asker, chat }) => canWriteFor(service.store, asker, chat),
  async run({ command, timeout_seconds = DEFAULT_SECONDS, in_background = false, stop_background }, call) {
    // This has to come before start, or the new command would be stopped along with the old ones.
    if (stop_background) call.turn.commands.stopAll();
    const running = await start(command, call);
    // In the background a given timeout_seconds has no effect: the limit is 1800 s.
    const seconds = in_background ? BACKGROUND_SECONDS : timeout_seconds;
    const timer = setTimeout(() => running.stop(`It was stopped after ${seconds} s.`), seconds * 1000);
    // The timer is cleared when the command ends, not when this call returns, so a background
    // command keeps its limit.
    const ended = running.ended.finally(() => clearTimeout(timer));
    const stop = () => running.stop("It was stopped.");
    call.signal.addEventListener("abort", stop);
    // A signal that was aborted while start was waiting fires no event any more.
    if (call.signal.aborted) stop();
    try {
      // If the 3 s pass first, end is undefined, which means that the command still runs. An abort
      // during them makes the wait reject, and the call fails with that.
      const end = await (in_background
        ? Promise.race([ended, wait(BEGINNING_MS, undefined, { signal: call.signal })])
        : ended);
      return answer(running.output(end === undefined), end || undefined);
    } finally {
      // From here on an abort of this call no longer reaches a command that was left in the
      // background.
      call.signal.removeEventListener("abort", stop);
    }
  },
});

async function start(line: string, { id, service, chat, asker, turn }: ToolCall) {
  chatForCommands(service.store, asker, chat.id);
  const kept = { stdout: keepEnds(KEPT_LETTERS), stderr: keepEnds(KEPT_LETTERS) };
  let letters = 0;
  let stopped: string | undefined;
  // A placeholder until the promise below hands over its resolve, so that onEnd can settle it from
  // outside.
  let tellEnd = (_: CommandEnd) => {};
  const ended = new Promise<CommandEnd>((resolve) => {
    tellEnd = resolve;
  });
  const stop = (reason: string) => {
    // The first reason stays: a command that ran out of time and is then aborted still reports the
    // time limit.
    stopped ??= reason;
    process?.end();
  };
  const shown = turn.commands.start(id, line, () => stop("It was stopped."));
  const show = (text: string, stream: OutputStream) => {
    // Taken before the piece is counted, so that the piece that crosses the limit is still shown,
    // with a mark. At 199,990 letters a piece of 20 is printed with “[…]”, and the next one isn't
    // shown.
    const isShown = letters <= SHOWN_LETTERS;
    letters += text.length;
    if (isShown) shown.print(letters <= SHOWN_LETTERS ? text : `${text}\n[…]\n`, stream);
    if (letters > MOST_LETTERS) stop("It was stopped: it printed too much. Let it write into a file.");
  };
  let process: { end(): void } | undefined;
  try {
    process = await service.runCommand({
      chat,
      person: asker,
      line,
      listener: {
        onOutput(text, stream) {
          kept[stream].add(text);
          show(text, stream);
        },
        onEnd(end) {
          shown.end();
          // A reason that the sandbox gives itself goes before the one noted by stop.
          tellEnd({ ...end, reason: end.reason ?? stopped });
        },
      },
    });
  } catch (error) {
    // Without a process no onEnd will come, so the display has to be closed here.
    shown.end();
    throw error;
  }
  // Somebody may have stopped it before it had begun.
  if (stopped) process.end();
  return {
    ended,
    stop,
    // Reads what is kept at the moment of the call, which for a background command is just its
    // beginning.
    output: (continues_in_background: boolean): CommandOutput => ({
      type: "command_output",
      command: line,
      stdout: kept.stdout.read(),
      stderr: kept.stderr.read(),
      truncated: kept.stdout.isCut() || kept.stderr.isCut(),
      continues_in_background,
    }),
  };
}

function answer(output: CommandOutput, end: CommandEnd | undefined): ToolAnswer {
  // A command that still runs has no remarks yet. Exit code 0 and a missing one add none either.
  const remarks = end && [
    end.reason,
    end.exitCode ? `It ended with exit code ${end.exitCode}.` : undefined,
    ...[...end.refusals].map(([host, reason]) => `It couldn't reach ${host}: ${reason}`),
  ];
  // Withheld variables are mentioned only if their name stands in the command, as the others can
  // hardly explain its result.
  const missed = end?.withheld.filter((name) => output.command?.includes(name)) ?? [];
  if (missed.length > 0) remarks?.push(withheldNotice(missed));
  const text = remarks?.filter(Boolean).join("\n");
  // An exit code other than 0 is told in words but is no error of the tool; a reason, such as a
  // time limit, is.
  return {
    output: [{ type: "tool_output", output }, ...(text ? [{ type: "text" as const, text }] : [])],
    isError: end?.reason !== undefined,
  };
}
