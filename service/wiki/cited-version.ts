import type { ServiceContext } from "../context";
import { documentStateFromMarkdown } from "../documents/canvas-text";
import { addVersion, versionsOf } from "../documents/versions";
import { canvases } from "../records/canvases";

/** The newest version of a canvas, for claims that rest on what it says now. */
export function citedVersion({ store }: Pick<ServiceContext, "store">, canvasId: string): string | undefined {
  const [newest] = versionsOf(store, canvasId);
  const canvas = canvases(store).get(canvasId);
  if (newest || !canvas) return newest?.id;
  // There are none before somebody writes in it.
  const { title, content, creator_id: author_id, updated_at: modified_at } = canvas;
  const made = { canvas_id: canvasId, title, author_id, source: "user", modified_at } as const;
  return addVersion(store, made, [documentStateFromMarkdown(content)], content).id;
}
