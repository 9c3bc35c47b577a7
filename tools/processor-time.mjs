import { readdirSync, readFileSync } from "node:fs";

/** The unit in which Linux tells processor time. */
const TICKS_PER_SECOND = 100;
const LOOK_AGAIN_MS = 250;

/**
 * Measures what a program works, with all that it starts. Answers a function that ends it and tells the seconds: none
 * where the system doesn't say.
 */
export function measureProcessorTime(program) {
  if (process.platform !== "linux") return () => undefined;
  /** By number and start, since numbers come again: the ticks last seen of each process below the program. */
  const seen = new Map();
  let reaped = 0;
  const look = () => {
    const processes = new Map(readProcesses().map((one) => [one.pid, one]));
    const isOurs = (one) =>
      one !== undefined && (one.pid === program || seen.has(one.key) || isOurs(processes.get(one.parent)));
    for (const one of processes.values()) if (isOurs(one)) seen.set(one.key, one.ticks);
    reaped = processes.get(program)?.reaped ?? reaped;
  };
  look();
  const timer = setInterval(look, LOOK_AGAIN_MS);
  return () => {
    clearInterval(timer);
    // Browsers leave processes for which nobody waits, so that the system's own sum lacks them; and what lived between
    // two looks was never seen.
    const total = [...seen.values()].reduce((sum, ticks) => sum + ticks, 0);
    return Math.max(reaped, total) / TICKS_PER_SECOND;
  };
}

function readProcesses() {
  return readdirSync("/proc")
    .filter((name) => /^\d+$/.test(name))
    .flatMap((pid) => {
      try {
        const fields = statusOf(pid);
        const [parent, user, system, userBelow, systemBelow, start] = [1, 11, 12, 13, 14, 19].map((index) =>
          Number(fields[index]),
        );
        const ticks = user + system;
        return {
          pid: Number(pid),
          key: `${pid} ${start}`,
          parent,
          ticks,
          reaped: ticks + userBelow + systemBelow,
        };
      } catch {
        // It ended while the others were read.
        return [];
      }
    });
}

/** What follows the program's name, which may hold spaces: its state, its parent and so on. */
function statusOf(pid) {
  const status = readFileSync(`/proc/${pid}/stat`, "utf8");
  return status.slice(status.lastIndexOf(")") + 2).split(" ");
}
