import { type ChildProcessByStdio, spawn } from "node:child_process";
import { realpathSync } from "node:fs";
import { createRequire } from "node:module";
import { join, sep } from "node:path";
import type { Readable, Writable } from "node:stream";
import { fileURLToPath } from "node:url";
import { FIRST_SIZE, MAX_WAITING_BYTES, prefixedSecrets, type StartShell, type TerminalSize } from "./shell";

const PROGRAM = fileURLToPath(new URL("text-shell-process.mjs", import.meta.url));

const MEMORY_MB = 512;

/** Node.js renamed it when it was no longer new. */
const CLOSE_OFF = process.allowedNodeEnvironmentFlags.has("--permission")
  ? "--permission"
  : "--experimental-permission";

/** As which `spawn` knows only processes without a channel for messages. */
type PipedProcess = ChildProcessByStdio<Writable, Readable, null>;

/** Runs text commands where a real shell can't be closed off. */
export const startTextShell: StartShell = ({ folder, secrets }, listener) => {
  const [program, ...args] = textCommand(folder);
  const child = spawn(program, args, {
    env: prefixedSecrets(secrets),
    stdio: ["pipe", "pipe", "inherit", "ipc"],
  }) as PipedProcess;
  const { stdin, stdout } = child;
  stdout.setEncoding("utf8").on("data", listener.onOutput);
  // Written to just when it ends; `close` tells the rest.
  stdin.on("error", () => {});
  child.on("error", (error) => console.error("The text shell failed", error));
  child.on("close", (code) =>
    listener.onEnd(code ? "The shell failed. Reopen the terminal to try again." : undefined),
  );
  const resize = (size: TerminalSize) => void (child.connected && child.send(size, () => {}));
  resize(FIRST_SIZE);
  return {
    pid: child.pid ?? Number.NaN,
    write: (text) => void (stdin.writableLength < MAX_WAITING_BYTES && stdin.write(text)),
    resize,
    pause: () => void stdout.pause(),
    resume: () => void stdout.resume(),
    end: () => void child.kill("SIGKILL"),
  };
};

/** The program of such a shell. With a line it runs that one and ends. */
export function textCommand(folder: string, line?: string): [string, ...string[]] {
  const own = realpathSync(folder);
  return [
    process.execPath,
    `--max-old-space-size=${MEMORY_MB}`,
    "--no-warnings",
    CLOSE_OFF,
    ...[PROGRAM, join(packagesFolder(), sep), join(own, sep)].map((path) => `--allow-fs-read=${path}`),
    `--allow-fs-write=${join(own, sep)}`,
    PROGRAM,
    own,
    ...(line === undefined ? [] : [line]),
  ];
}

function packagesFolder(): string {
  const path = createRequire(import.meta.url).resolve("just-bash");
  const name = `${sep}node_modules${sep}`;
  return path.slice(0, path.indexOf(name) + name.length);
}
