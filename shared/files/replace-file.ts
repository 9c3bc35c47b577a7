import { mkdirSync, renameSync, writeFileSync } from "node:fs";
import { dirname } from "node:path";

/** Readable by its owner only, because most of what the host writes belongs to one person. */
const OWNER_ONLY = 0o600;

/** Writes beside the file and moves into place, so that a crash leaves the old or the new one, never half of it. */
export function replaceFile(path: string, content: string | Uint8Array, mode = OWNER_ONLY): void {
  mkdirSync(dirname(path), { recursive: true });
  const draft = `${path}.new`;
  writeFileSync(draft, content, { mode, flush: true });
  renameSync(draft, path);
}
