import type { ServiceContext } from "../context";
import { type CanvasVersion, readVersionText, versionsOf } from "./versions";

/** Who wrote together when a canvas's text got its present words. Nobody while it is as it was made. */
export function lastWriters(service: ServiceContext, canvasId: string): readonly string[] {
  service.keepCanvasVersion(canvasId);
  const versions = versionsOf(service.store, canvasId);
  const wordsOf = (version: CanvasVersion | undefined) =>
    version && plainWords(readVersionText(service.store, version) ?? "");
  const words = wordsOf(versions[0]);
  const writers = new Set<string>();
  for (const [index, version] of versions.entries()) {
    const { author_id, writer_ids = [] } = version;
    for (const id of author_id ? [author_id, ...writer_ids] : writer_ids) writers.add(id);
    // Windows make links of what others have written. Whoever's window that was has changed nothing.
    if (wordsOf(versions[index + 1]) !== words) break;
  }
  return [...writers];
}

function plainWords(markdown: string): string {
  return markdown
    .replace(/\]\([^)\s]*\)/g, "")
    .replace(/[[\]\\<>]/g, "")
    .trim();
}
