/*
 * Once at the start and then every hour, clears away uploads that are more than a day old. The
 * records still marked as uploading go first, then the partial files in the folder, both measured
 * against one cutoff. A round that fails is only logged, and the next one tries again.
 */
import { readdir, rm, stat } from "node:fs/promises";
import { join } from "node:path";
import type { ServiceContext } from "../context";
import { files, filesFolder, removeFile } from "./files";
import { PARTIAL } from "./uploads";

const LOOK_EVERY_MS = 3_600_000;
/** Nobody's upload takes longer. */
const GIVEN_UP_MS = 24 * 3_600_000;

/** Removes what was never sent to its end. Answers what ends it. */
export function watchUnfinishedUploads(service: ServiceContext): () => void {
  const look = () =>
    void removeUnfinishedUploads(service).catch((error) =>
      console.error("Unfinished uploads can't be removed", error),
    );
  look();
  const timer = setInterval(look, LOOK_EVERY_MS);
  return () => clearInterval(timer);
}

export async function removeUnfinishedUploads(service: ServiceContext): Promise<void> {
  const latest = service.clock.now() - GIVEN_UP_MS;
  for (const file of files(service.store).listBy("status", "uploading")) {
    if (Date.parse(file.created_at) < latest) removeFile(service, file);
  }
  const folder = filesFolder(service);
  for (const name of await readdir(folder)) {
    const path = join(folder, name);
    // Judged by its last write, not by a record: a try that still receives bytes is left alone.
    if (PARTIAL.test(name) && (await stat(path)).mtimeMs < latest) await rm(path, { force: true });
  }
}
