import { linkSync, mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { dirname } from "node:path";
import { setTimeout } from "node:timers/promises";

const LOOK_AGAIN_MS = 200;

/** Does the work once no other command does that of the same file: `npm start` and `npm run desktop` may begin at once. */
export async function takeTurns(file, work) {
  mkdirSync(dirname(file), { recursive: true });
  while (!claim(file)) {
    // A command that was ended in the middle of its turn has left the file behind.
    if (isRunning(holderOf(file))) await setTimeout(LOOK_AGAIN_MS);
    else rmSync(file, { force: true });
  }
  try {
    await work();
  } finally {
    rmSync(file, { force: true });
  }
}

/** Linked, so that nobody finds the file without the name of its holder in it. */
function claim(file) {
  const own = `${file}.${process.pid}`;
  writeFileSync(own, String(process.pid));
  try {
    linkSync(own, file);
    return true;
  } catch (error) {
    if (error.code !== "EEXIST") throw error;
    return false;
  } finally {
    rmSync(own, { force: true });
  }
}

function holderOf(file) {
  try {
    return Number(readFileSync(file, "utf8"));
  } catch {
    // Gone in the meantime: the next claim tells.
    return 0;
  }
}

function isRunning(pid) {
  if (!pid) return false;
  try {
    process.kill(pid, 0);
    return true;
  } catch (error) {
    return error.code === "EPERM";
  }
}
