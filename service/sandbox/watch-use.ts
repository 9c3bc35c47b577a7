import type { StatsFs } from "node:fs";
import { statfs } from "node:fs/promises";
import { KEPT_FREE_BYTES } from "../files/disk-room";
import { folderSize } from "./folder-size";
import { memoryOfTree } from "./process-tree";

const GB = 2 ** 30;
const MB = 2 ** 20;

const LOOK_EVERY_MS = 1000;
/** Of all shells together. */
const MAX_MEMORY = 2 * GB;
const MAX_FOLDER = 2 * GB;
/** Whoever filled a folder must be able to tidy it up. */
const ROOM_TO_TIDY = 16 * MB;
/** A folder is only counted after the disk has lost so much. */
const NOTABLE_BYTES = 32 * MB;
const NOTABLE_FILES = 5000;

/** A shell that takes from the machine what others need too. */
export interface WatchedShell {
  readonly shell: { readonly pid: number };
  readonly folder: string;
  /** `advice` is for somebody in a terminal. */
  endFor(reason: string, advice: string): void;
}

export interface DiskState {
  readonly free: number;
  readonly files: number;
  /** What the folder may take. */
  readonly allowed: number;
}

/** Looks at what shells use, while there are any, and ends those that use too much. Answers what ends the watch. */
export function watchUse(shells: ReadonlySet<WatchedShell>): () => void {
  const disks = new WeakMap<WatchedShell, DiskState>();
  let isLooking = false;
  const look = async () => {
    if (isLooking || shells.size === 0) return;
    isLooking = true;
    try {
      await limitMemory([...shells]);
      for (const shell of shells) disks.set(shell, await limitFolder(shell, disks.get(shell)));
    } catch (error) {
      console.error("What shells use can't be seen", error);
    } finally {
      isLooking = false;
    }
  };
  const timer = setInterval(look, LOOK_EVERY_MS);
  return () => clearInterval(timer);
}

async function limitMemory(shells: readonly WatchedShell[]): Promise<void> {
  const uses = await Promise.all(
    shells.map(async (shell) => ({ shell, bytes: await memoryOfTree(shell.shell.pid) })),
  );
  uses.sort((a, b) => b.bytes - a.bytes);
  let sum = uses.reduce((total, { bytes }) => total + bytes, 0);
  for (const { shell, bytes } of uses) {
    if (sum <= MAX_MEMORY) return;
    shell.endFor("This took too much memory.", "Reopen the terminal to go on.");
    sum -= bytes;
  }
}

/** Ends a shell whose folder or whose disk has grown too full since it was last looked at. */
export async function limitFolder(
  shell: WatchedShell,
  last: DiskState | undefined,
  readDisk: (path: string) => Promise<Pick<StatsFs, "bavail" | "bsize" | "ffree">> = statfs,
): Promise<DiskState> {
  const { bavail, bsize, ffree: files } = await readDisk(shell.folder);
  const free = bavail * bsize;
  if (!last) {
    const allowed = Math.max(MAX_FOLDER, (await folderSize(shell.folder, Infinity)) + ROOM_TO_TIDY);
    return { free, files, allowed };
  }
  if (last.free - free < NOTABLE_BYTES && last.files - files < NOTABLE_FILES) return last;
  // Not by the folder's size alone: files that were removed while a program writes them count nowhere.
  if (free < KEPT_FREE_BYTES)
    shell.endFor("The disk is almost full.", "Make room and reopen the terminal to go on.");
  if ((await folderSize(shell.folder, last.allowed)) > last.allowed) {
    shell.endFor("This took too much room on the disk.", "Reopen the terminal and remove files.");
  }
  return { ...last, free, files };
}
