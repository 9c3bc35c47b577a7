import { readFileSync, renameSync } from "node:fs";
import type { Log } from "@/host/logging/log";
import { replaceFile } from "@/shared/files/replace-file";

/** A JSON file of keys and values, held in memory and written at every change. */
export interface SettingsFile {
  get(key: string): unknown;
  set(key: string, value: unknown): void;
  delete(key: string): void;
}

export function openSettingsFile(path: string, log: Log): SettingsFile {
  const values = read(path, log);

  const write = (next: ReadonlyMap<string, unknown>) =>
    replaceFile(path, JSON.stringify(Object.fromEntries(next), null, 2));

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
