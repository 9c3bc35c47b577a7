import { lstat, opendir } from "node:fs/promises";
import { join } from "node:path";

/** An empty file takes room too, and a disk holds only so many. */
const LEAST_BYTES = 4096;

/** What a folder takes on the disk. Stops counting behind the limit. */
export async function folderSize(folder: string, limit: number): Promise<number> {
  let bytes = 0;
  const folders = [folder];
  for (let path = folders.pop(); path !== undefined && bytes <= limit; path = folders.pop()) {
    try {
      for await (const entry of await opendir(path)) {
        const inner = join(path, entry.name);
        if (entry.isDirectory()) folders.push(inner);
        const { blocks } = await lstat(inner);
        bytes += Math.max(blocks * 512, LEAST_BYTES);
        if (bytes > limit) break;
      }
    } catch {
      // Commands remove and close folders while they are counted.
    }
  }
  return bytes;
}
