import { linkSync, mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { ProgramStart } from "../platform";

const OWNER_ONLY = 0o600;
const ANSWER_TIMEOUT_MS = 2000;

/**
 * The file that says which process runs for this user, and where it hears of further starts. True when this
 * process holds it now; otherwise the running one was told of this start.
 */
export async function takeInstanceLock(
  folder: string,
  controlAddress: string,
  start: ProgramStart,
): Promise<boolean> {
  mkdirSync(folder, { recursive: true });
  const lock = join(folder, "running-instance");
  const draft = `${lock}.${process.pid}`;
  writeFileSync(draft, controlAddress, { mode: OWNER_ONLY });
  try {
    while (!link(draft, lock)) {
      const running = readLock(lock);
      if (running && (await tell(running, start))) return false;
      // Its process ended without taking the file away.
      if (running === readLock(lock)) rmSync(lock, { force: true });
    }
  } finally {
    rmSync(draft, { force: true });
  }
  process.once("exit", () => {
    if (readLock(lock) === controlAddress) rmSync(lock, { force: true });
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

async function tell(controlAddress: string, start: ProgramStart): Promise<boolean> {
  try {
    const answer = await fetch(controlAddress, {
      method: "POST",
      headers: { "Content-Type": "application/json" },
      body: JSON.stringify({ kind: "start", ...start }),
      signal: AbortSignal.timeout(ANSWER_TIMEOUT_MS),
    });
    return answer.ok;
  } catch {
    return false;
  }
}
