import { mkdirSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { dirname } from "node:path";
import type { Log } from "@/host/logging/log";

/** A JSON file of keys and values, held in memory and written at every change. */
export interface SettingsFile {
  get(key: string): unknown;
  set(key: string, value: unknown): void;
  delete(key: string): void;
}

/** It holds encrypted tokens: nobody but its owner needs to read it. */
const OWNER_ONLY = 0o600;

export function openSettingsFile(path: string, log: Log): SettingsFile {
  const values = read(path, log);

  function write(next: ReadonlyMap<string, unknown>) {
    mkdirSync(dirname(path), { recursive: true });
    // Written beside it and moved into place, so that a crash leaves the old or the new file, never half of one.
    const draft = `${path}.new`;
    writeFileSync(draft, JSON.stringify(Object.fromEntries(next), null, 2), {
      mode: OWNER_ONLY,
      flush: true,
    });
    renameSync(draft, path);
  }

  return {
    get: (key) => values.get(key),
    set(key, value) {
      if (value === undefined) return this.delete(key);
      // A copy, and only kept once it is written: memory never holds what the next start won't.
      const copy: unknown = structuredClone(value);
      write(new Map(values).set(key, copy));
      values.set(key, copy);
    },
    delete(key) {
      if (!values.has(key)) return;
      write(new Map([...values].filter(([other]) => other !== key)));
      values.delete(key);
    },
  };
}

function read(path: string, log: Log): Map<string, unknown> {
  let text: string;
  try {
    text = readFileSync(path, "utf8");
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === "ENOENT") return new Map();
    throw error;
  }
  try {
    return new Map(Object.entries(JSON.parse(text)));
  } catch {
    // Put aside rather than overwritten: somebody may still want to mend it by hand.
    renameSync(path, `${path}.damaged`);
    log.error("Settings file is damaged, starting with none", { path });
    return new Map();
  }
}
