import { readdirSync, readFileSync } from "node:fs";
import { isMainThread, Worker, workerData } from "node:worker_threads";

/** The unit in which Linux tells processor time. */
const TICKS_PER_SECOND = 100;
const LOOK_AGAIN_MS = 500;

/**
 * Measures what all programs started from now on work, with those that they start. Answers a function that ends it and
 * tells the seconds: none where the system doesn't say.
 */
export function measureProcessorTime() {
  if (process.platform !== "linux") return () => undefined;
  const before = reapedTicks();
  const ticks = new Int32Array(new SharedArrayBuffer(4));
  // Beside this thread, which waits for the step's end.
  const watcher = new Worker(new URL(import.meta.url), { workerData: ticks });
  return () => {
    watcher.terminate();
    // Browsers leave processes for which nobody waits, so that the system's own sum lacks them; and the watcher misses
    // what lived between two looks.
    return Math.max(reapedTicks() - before, Atomics.load(ticks, 0)) / TICKS_PER_SECOND;
  };
}

if (!isMainThread && workerData instanceof Int32Array) watch(workerData);

function watch(total) {
  /** By number and start, since numbers come again: the ticks last seen of each process below this one. */
  const seen = new Map();
  const look = () => {
    const processes = new Map(readProcesses().map((one) => [one.pid, one]));
    const isOurs = (one) =>
      one !== undefined &&
      (one.parent === process.pid || seen.has(one.key) || isOurs(processes.get(one.parent)));
    for (const one of processes.values()) if (isOurs(one)) seen.set(one.key, one.ticks);
    Atomics.store(
      total,
      0,
      [...seen.values()].reduce((sum, ticks) => sum + ticks, 0),
    );
  };
  look();
  setInterval(look, LOOK_AGAIN_MS);
}

function readProcesses() {
  return readdirSync("/proc")
    .filter((name) => /^\d+$/.test(name))
    .flatMap((pid) => {
      try {
        const fields = statusOf(pid);
        const [parent, user, system, start] = [1, 11, 12, 19].map((index) => Number(fields[index]));
        return { pid: Number(pid), key: `${pid} ${start}`, parent, ticks: user + system };
      } catch {
        // It ended while the others were read.
        return [];
      }
    });
}

/** What all processes worked that this one has waited for, with those that they waited for. */
function reapedTicks() {
  const fields = statusOf("self");
  return Number(fields[13]) + Number(fields[14]);
}

/** What follows the program's name, which may hold spaces: its state, its parent and so on. */
function statusOf(pid) {
  const status = readFileSync(`/proc/${pid}/stat`, "utf8");
  return status.slice(status.lastIndexOf(")") + 2).split(" ");
}
