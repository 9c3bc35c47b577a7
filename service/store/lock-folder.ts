import { mkdirSync } from "node:fs";
import { join } from "node:path";
import Database from "better-sqlite3";
import { SettingsError } from "@/service/settings";
import { OWNER_ONLY } from "./store";

/**
 * Keeps a data folder to one service: each holds its records in memory, and two would undo each other's changes without a
 * word. The system itself gives the lock back, however a service ends.
 */
export function lockFolder(folder: string): () => void {
  mkdirSync(folder, { recursive: true, mode: OWNER_ONLY.folder });
  const lock = new Database(join(folder, "in-use.sqlite"), { timeout: 0 });
  try {
    lock.exec("BEGIN EXCLUSIVE");
  } catch {
    lock.close();
    throw new SettingsError(
      `Another Korvel uses the folder ${folder}. End it, or choose one with --data FOLDER.`,
    );
  }
  return () => lock.close();
}
