/*
 * Gives `limitFolder` made-up disks: the first look only sets the state that the second is
 * compared with.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import { limitFolder } from "./watch-use";

const GB = 2 ** 30;

test.each([
  ["a full disk that loses more", 3 * GB, 1 * GB, true],
  ["a full disk that loses nothing", 1 * GB, 1 * GB, false],
  ["a disk with room", 90 * GB, 80 * GB, false],
])("%s: its free %i, then %i bytes end the shell: %s", async (_, before, now, isEnded) => {
  const folder = mkdtempSync(join(tmpdir(), "korvel-folder-"));
  const shell = { shell: { pid: 0 }, folder, endFor: vi.fn() };
  // Blocks of one byte make `bavail` the free bytes. The count of free files stays the same, so
  // bytes alone decide.
  const diskWith = (free: number) => async () => ({ bavail: free, bsize: 1, ffree: 1e6 });
  const first = await limitFolder(shell, undefined, diskWith(before));
  await limitFolder(shell, first, diskWith(now));
  expect(shell.endFor).toHaveBeenCalledTimes(isEnded ? 1 : 0);
  rmSync(folder, { recursive: true });
});
