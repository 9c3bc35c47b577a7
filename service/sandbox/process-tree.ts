/*
 * Adds up the memory of a process tree from Linux's /proc, by recursion from the given process
 * downwards. A process that can't be read counts as 0, together with what was found below it.
 */
import { readdir, readFile } from "node:fs/promises";

/** What a process and all that descend from it hold in memory, without the programs themselves. */
export async function memoryOfTree(pid: number): Promise<number> {
  try {
    const children = await childrenOf(pid);
    const inner = await Promise.all(children.map(memoryOfTree));
    return inner.reduce((sum, bytes) => sum + bytes, await memoryOf(pid));
  } catch {
    // It ended meanwhile.
    return 0;
  }
}

async function memoryOf(pid: number): Promise<number> {
  const status = await readFile(`/proc/${pid}/status`, "utf8");
  const kilobytes = [...status.matchAll(/^Rss(?:Anon|Shmem):\s+(\d+) kB$/gm)].map(([, amount]) =>
    Number(amount),
  );
  return kilobytes.reduce((sum, amount) => sum + amount, 0) * 1024;
}

async function childrenOf(pid: number): Promise<number[]> {
  // Linux lists children under the thread that started them, so each thread is asked.
  const threads = await readdir(`/proc/${pid}/task`);
  const lists = await Promise.all(
    threads.map((thread) => readFile(`/proc/${pid}/task/${thread}/children`, "utf8").catch(() => "")),
  );
  // An empty list splits into one empty string, which would become process 0.
  return lists.flatMap((list) => list.split(" ").filter(Boolean).map(Number));
}
