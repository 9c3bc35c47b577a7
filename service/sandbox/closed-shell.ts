import { execFile } from "node:child_process";
import { chownSync } from "node:fs";
import { tmpdir } from "node:os";
import type { Writable } from "node:stream";
import { promisify } from "node:util";
import type { IPty } from "@lydell/node-pty";
import { closedCommand } from "./closed-command";
import { FIRST_SIZE, MAX_WAITING_BYTES, prefixedSecrets, SECRET_PREFIX, type StartShell } from "./shell";
import { SHELL_USER_ID } from "./shell-user";
import { withWayOut } from "./way-out";

const TRIAL_MS = 10_000;

/** Whatever stands in the environment of the first process can be read inside. */
const NOTHING = {};

const PROMPT = "\\[\\e[32m\\]$PWD\\[\\e[0m\\] \\$ ";

/** Inside, where they can harm nothing else, secrets get their own names. */
export const RENAME_SECRETS = `
for name in "\${!${SECRET_PREFIX}@}"; do
  export "\${name#${SECRET_PREFIX}}=\${!name}"
  unset "$name"
done`;

/** The first argument is the prompt, which only a shell that somebody types into takes from its environment. */
const START_SHELL = `${RENAME_SECRETS}
PS1=$1 exec /usr/bin/bash --noprofile --norc`;

let trial: Promise<boolean> | undefined;

/** Whether this machine can close off a real shell: tried once. */
export function canCloseOff(): Promise<boolean> {
  trial ??= tryToCloseOff();
  return trial;
}

async function tryToCloseOff(): Promise<boolean> {
  const [program, ...args] = closedCommand(tmpdir(), ["/usr/bin/bash", "-c", "true"]);
  try {
    await promisify(execFile)(program, args, { cwd: "/", env: NOTHING, timeout: TRIAL_MS });
    return true;
  } catch {
    // No such program, or a system that doesn't let it work.
    return false;
  }
}

/** What node-pty has and doesn't tell in its types. */
interface OpenedTerminal extends IPty {
  readonly ptsName: string;
  readonly _socket: Writable;
}

/** A real shell that is closed off from the rest of the machine. */
export async function loadClosedShell(): Promise<StartShell> {
  const { spawn } = await import("@lydell/node-pty");
  return ({ folder, secrets, gate }, listener) => {
    const [program, ...args] = closedCommand(
      folder,
      withWayOut(["/usr/bin/bash", "-c", START_SHELL, "bash", PROMPT], gate),
      gate,
    );
    const terminal = spawn(program, args, {
      ...FIRST_SIZE,
      cwd: "/",
      env: prefixedSecrets(secrets),
    }) as OpenedTerminal;
    // Programs open their terminal again by name, such as /dev/stderr.
    if (SHELL_USER_ID !== undefined) chownSync(terminal.ptsName, SHELL_USER_ID, SHELL_USER_ID);
    const isOpen = () => !terminal._socket.destroyed;
    // Unless somebody listens, node-pty throws what goes wrong, and with it the service would end.
    terminal._socket.on("error", () => {});
    terminal.onData(listener.onOutput);
    terminal.onExit(() => listener.onEnd());
    return {
      pid: terminal.pid,
      write(text) {
        if (isOpen() && terminal._socket.writableLength < MAX_WAITING_BYTES) terminal.write(text);
      },
      resize: ({ cols, rows }) => void (isOpen() && terminal.resize(cols, rows)),
      pause: () => terminal.pause(),
      resume: () => terminal.resume(),
      // The others go with the first one.
      end: () => void (isOpen() && terminal.kill("SIGKILL")),
    };
  };
}
