import { spawn } from "node:child_process";
import type { ChatRecord } from "../records/chats";
import type { Person } from "../records/people";
import { closedCommand } from "./closed-command";
import { RENAME_SECRETS } from "./closed-shell";
import { prefixedSecrets, type ShellPlace, type ShellProcess } from "./shell";
import { textCommand } from "./text-shell";
import { withWayOut } from "./way-out";

export type OutputStream = "stdout" | "stderr";

export interface CommandEnd {
  /** Null when it was ended. */
  readonly exitCode: number | null;
  /** Why the service ended it, such as too much memory. */
  readonly reason: string | undefined;
  /** Hosts that it asked for in vain, with the reasons. */
  readonly refusals: ReadonlyMap<string, string>;
  /** Names of secrets that it wasn't given, as not everybody in the chat may have them. */
  readonly withheld: readonly string[];
}

export interface CommandRequest {
  readonly chat: ChatRecord;
  readonly person: Person;
  readonly line: string;
  readonly listener: {
    onOutput(text: string, stream: OutputStream): void;
    onEnd(end: CommandEnd): void;
  };
}

export type RunningCommand = Pick<ShellProcess, "pid" | "end">;
export type RunCommand = (request: CommandRequest) => Promise<RunningCommand>;

interface CommandPlace extends ShellPlace {
  readonly isClosedOff: boolean;
  readonly line: string;
}

interface ProcessListener {
  onOutput(text: string, stream: OutputStream): void;
  onEnd(exitCode: number | null): void;
}

/** Should the service break down, nobody else would ever stop a command. */
const LONGEST_SECONDS = 3600;

const RUN_LINE = `${RENAME_SECRETS}
exec /usr/bin/bash --noprofile --norc -c "$1"`;

/** Runs a line to its end, without anybody who types. */
export function startCommand(place: CommandPlace, listener: ProcessListener): RunningCommand {
  const [program, ...args] = place.isClosedOff ? closedLine(place) : textCommand(place.folder, place.line);
  const child = spawn(program, args, {
    cwd: "/",
    env: prefixedSecrets(place.secrets),
    stdio: ["ignore", "pipe", "pipe"],
    // In a group of its own, so that all that closes it off ends with it.
    detached: true,
  });
  const end = () => {
    if (child.pid === undefined || child.exitCode !== null || child.signalCode !== null) return;
    try {
      process.kill(-child.pid, "SIGKILL");
    } catch {
      // It has just ended by itself.
    }
  };
  child.stdout.setEncoding("utf8").on("data", (text: string) => listener.onOutput(text, "stdout"));
  child.stderr.setEncoding("utf8").on("data", (text: string) => listener.onOutput(text, "stderr"));
  child.on("error", (error) => console.error("A command can't be started", error));
  child.on("close", (exitCode) => listener.onEnd(exitCode));
  return { pid: child.pid ?? Number.NaN, end };
}

function closedLine({ folder, line, gate }: CommandPlace): [string, ...string[]] {
  const limit = ["/usr/bin/timeout", "--signal=KILL", `${LONGEST_SECONDS}`];
  const command = [...limit, "/usr/bin/bash", "-c", RUN_LINE, "bash", line];
  return closedCommand(folder, withWayOut(command, gate), gate);
}
