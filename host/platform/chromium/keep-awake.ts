import { spawn } from "node:child_process";
import { platform as systemPlatform } from "node:os";
import type { Unsubscribe } from "../events";

/** Each ends with this process, so that no machine stays awake for a client that broke off. */
const KEEPERS: Readonly<Record<string, readonly [string, ...string[]]>> = {
  darwin: ["caffeinate", "-i", "-w", String(process.pid)],
  linux: [
    "systemd-inhibit",
    "--what=idle:sleep",
    "--who=Korvel",
    "--why=A meeting is being recorded",
    "tail",
    `--pid=${process.pid}`,
    "-f",
    "/dev/null",
  ],
};

/** Windows needs nobody for it: there a sound that is recorded keeps the machine awake. */
export function keepAwake(): Unsubscribe {
  const [program, ...args] = KEEPERS[systemPlatform()] ?? [];
  if (!program) return () => {};
  const keeper = spawn(program, args, { stdio: "ignore" });
  // A system without the program decides by itself when it sleeps.
  keeper.on("error", () => {});
  return () => void keeper.kill();
}
