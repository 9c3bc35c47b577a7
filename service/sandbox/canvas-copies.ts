import { chown, lstat, mkdir, readdir, readFile, rename, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { OWNER_ONLY } from "../store/store";
import { freeName } from "./copy-names";
import { SHELL_USER_ID } from "./shell-user";

/** Something of the canvas that a shell gets a copy of. */
export interface CopySource {
  readonly name: string;
  /** Another one whenever there is something else to read. */
  readonly version: string;
  readonly write: (path: string) => Promise<void>;
}

/** What was last given under a name, and what the file looked like then. */
interface Given {
  readonly version: string;
  readonly state: string;
}

/**
 * Brings the copies in a shell's folder up to date. What somebody changed there stays, under another name.
 *
 * The folder belongs to whoever uses the shell, who may have put links in place of files. So nothing is ever written
 * into it: each copy is made outside and then moved in, which replaces a link instead of following it.
 */
export async function refreshCopies(sandbox: string, sources: readonly CopySource[]): Promise<void> {
  const work = workFolder(sandbox);
  const list = join(sandbox, "given.json");
  const given = new Map<string, Given>(Object.entries(await readList(list)));
  const present = new Set(await readdir(work));
  const wanted = new Set(sources.map(({ name }) => name));

  const isUntouched = async (name: string) => (await stateOf(join(work, name))) === given.get(name)?.state;
  const keepAside = async (name: string) => {
    const kept = freeName(name, (each) => present.has(each) || wanted.has(each));
    await rename(join(work, name), join(work, kept));
    present.add(kept);
  };

  for (const name of given.keys()) {
    if (wanted.has(name)) continue;
    if (present.has(name) && (await isUntouched(name))) await rm(join(work, name));
    given.delete(name);
  }
  for (const { name, version, write } of sources) {
    if (present.has(name) && given.get(name)?.version === version) continue;
    const fresh = join(sandbox, "fresh");
    await rm(fresh, { force: true });
    await write(fresh);
    if (SHELL_USER_ID !== undefined) await chown(fresh, SHELL_USER_ID, SHELL_USER_ID);
    if (present.has(name) && !(await isUntouched(name))) await keepAside(name);
    const state = await stateOf(fresh);
    await rename(fresh, join(work, name));
    given.set(name, { version, state });
  }
  await writeFile(list, JSON.stringify(Object.fromEntries(given)));
}

/** Makes the folder that shells work in, if there is none yet, and answers where it is. */
export async function openWorkFolder(sandbox: string): Promise<string> {
  const work = workFolder(sandbox);
  await mkdir(work, { recursive: true, mode: OWNER_ONLY.folder });
  if (SHELL_USER_ID !== undefined) await chown(work, SHELL_USER_ID, SHELL_USER_ID);
  return work;
}

const workFolder = (sandbox: string) => join(sandbox, "work");

async function readList(path: string): Promise<Record<string, Given>> {
  try {
    return JSON.parse(await readFile(path, "utf8"));
  } catch {
    // None yet, or cut off by a crash: then every copy is made anew, and the old ones are kept beside them.
    return {};
  }
}

async function stateOf(path: string): Promise<string> {
  const { ino, size, mtimeMs } = await lstat(path);
  return `${ino} ${size} ${mtimeMs}`;
}
