/*
 * Runs `refreshCopies` on real temporary folders, and checks that copies follow their sources,
 * that edited ones are kept under another name, and that a link is replaced and not followed.
 */
import { mkdtemp, readdir, readFile, rm, symlink, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { type CopySource, openWorkFolder, refreshCopies } from "./canvas-copies";

/**
 * The text is its own version, so the same text counts as unchanged and another one as new.
 */
const textOf = (text: string, name = "canvas.md"): CopySource => ({
  name,
  version: text,
  write: (path) => writeFile(path, text),
});

async function openSandbox() {
  const sandbox = await mkdtemp(join(tmpdir(), "korvel-copies-"));
  // Runs after a failed test too, so no folder is left behind.
  onTestFinished(() => rm(sandbox, { recursive: true }));
  const work = await openWorkFolder(sandbox);
  return { sandbox, work, read: (name: string) => readFile(join(work, name), "utf8") };
}

test("copies follow the canvas, and what somebody changed in them is kept", async () => {
  const { sandbox, work, read } = await openSandbox();
  await refreshCopies(sandbox, [textOf("one"), textOf("a", "data.csv")]);
  await refreshCopies(sandbox, [textOf("two"), textOf("a", "data.csv")]);
  expect(await read("canvas.md")).toBe("two");
  await writeFile(join(work, "canvas.md"), "mine");
  // The version is still "two", so the edited copy is left where it is.
  await refreshCopies(sandbox, [textOf("two")]);
  expect(await read("canvas.md")).toBe("mine");
  // Now the name is needed for a new version, and the edited copy has to move to `canvas-2.md`.
  await refreshCopies(sandbox, [textOf("three")]);
  expect(await read("canvas.md")).toBe("three");
  expect(await read("canvas-2.md")).toBe("mine");
  // The file is no longer beside the canvas, and nobody had touched its copy.
  expect((await readdir(work)).sort()).toEqual(["canvas-2.md", "canvas.md"]);
});

test("a link that somebody put in place of a copy leads nowhere", async () => {
  const { sandbox, work, read } = await openSandbox();
  const outside = join(sandbox, "outside.txt");
  await writeFile(outside, "the service's own");
  await symlink(outside, join(work, "canvas.md"));
  await refreshCopies(sandbox, [textOf("one")]);
  // Writing through the link would have changed this file; moving a finished copy over it replaces
  // the link itself.
  expect(await readFile(outside, "utf8")).toBe("the service's own");
  expect(await read("canvas.md")).toBe("one");
});
