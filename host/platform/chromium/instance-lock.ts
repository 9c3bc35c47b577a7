import { linkSync, mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { setTimeout } from "node:timers/promises";
import type { ProgramStart } from "../platform";

const OWNER_ONLY = 0o600;
/** A process that is busy for longer hears of the start later: the system keeps the message for it. */
const ANSWER_TIMEOUT_MS = 2000;
const END_INTERVAL_MS = 100;
/** What a process answers that is about to end. */
export const ENDING_STATUS = 503;

/** Which process runs for this user, and where it hears of further starts. */
interface Holder {
  readonly process: number;
  readonly controlAddress: string;
}

/**
 * The file that names the running process. True when this process holds it now, which may take until the one before
 * has ended; otherwise the running one was told of this start.
 */
export async function takeInstanceLock(
  folder: string,
  controlAddress: string,
  start: ProgramStart,
): Promise<boolean> {
  mkdirSync(folder, { recursive: true });
  const lock = join(folder, "running-instance");
  const draft = `${lock}.${process.pid}`;
  const own = JSON.stringify({ process: process.pid, controlAddress } satisfies Holder);
  writeFileSync(draft, own, { mode: OWNER_ONLY });
  try {
    while (!link(draft, lock)) {
      const text = readLock(lock);
      const holder = text ? await tell(text, start) : "ended";
      if (holder === "running") return false;
      if (holder === "ending") await setTimeout(END_INTERVAL_MS);
      // It ended without taking the file away.
      else if (text === readLock(lock)) rmSync(lock, { force: true });
    }
  } finally {
    rmSync(draft, { force: true });
  }
  process.once("exit", () => {
    if (readLock(lock) === own) rmSync(lock, { force: true });
  });
  return true;
}

/** A link appears with its content or not at all, so of two starts at once only one wins. */
function link(draft: string, lock: string): boolean {
  try {
    linkSync(draft, lock);
    return true;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === "EEXIST") return false;
    throw error;
  }
}

function readLock(lock: string): string | undefined {
  try {
    return readFileSync(lock, "utf8");
  } catch {
    return undefined;
  }
}

/** Tells the holder of this start. One that doesn't answer holds the lock for as long as its process lives. */
async function tell(text: string, start: ProgramStart): Promise<"running" | "ending" | "ended"> {
  const holder = parseHolder(text);
  if (!holder) return "ended";
  try {
    const answer = await fetch(holder.controlAddress, {
      method: "POST",
      headers: { "Content-Type": "application/json" },
      body: JSON.stringify({ kind: "start", ...start }),
      signal: AbortSignal.timeout(ANSWER_TIMEOUT_MS),
    });
    if (answer.status === ENDING_STATUS) return "ending";
    return answer.ok ? "running" : "ended";
  } catch (error) {
    // Nobody listens at the address of a process that has ended, even where another one has its number by now.
    return (error as Error).name === "TimeoutError" && isRunning(holder.process) ? "running" : "ended";
  }
}

function parseHolder(text: string): Holder | undefined {
  try {
    const holder = JSON.parse(text) as Partial<Holder> | null;
    return holder?.controlAddress && holder.process ? (holder as Holder) : undefined;
  } catch {
    return undefined;
  }
}

function isRunning(id: number): boolean {
  try {
    process.kill(id, 0);
    return true;
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === "EPERM";
  }
}
