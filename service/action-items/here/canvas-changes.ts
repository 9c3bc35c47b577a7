/*
 * Creates, edits and moves canvases for proposed changes, and takes each of these back. Every
 * change returns the path to its canvas and a memory of what it did, which is later handed to its
 * takeBack. Creation and moving compare that memory with the canvas's present state and refuse if
 * somebody has changed it since; edits leave their text to the shared text helpers.
 */
import { z } from "zod";
import { replacePassage } from "@/shared/action-items/cards/nodes/text-diff";
import { ServiceError } from "../../contract/service-error";
import { addCanvas } from "../../records/add-canvas";
import { canvasFor, folderFor } from "../../rights/canvases-and-folders";
import { changedSince, defineChange, type Work } from "./change-here";
import { canvasReference, place, text } from "./fields";
import { changeText, takeTextBack } from "./text-changes";

/** A new canvas, as long as nobody has done anything to it. */
export interface NewCanvas {
  readonly canvas_id: string;
  /**
   * The stamp at creation. Any other value found later counts as a touch and keeps the canvas from
   * being removed.
   */
  readonly updated_at: string;
}

export async function removeUntouched({ service, person }: Work, { canvas_id, updated_at }: NewCanvas) {
  await service.prepareReading(canvas_id);
  const canvas = service.readCanvas(canvas_id);
  // Somebody was quicker.
  if (!canvas) return undefined;
  if (canvas.updated_at !== updated_at) throw changedSince(`“${canvas.title || "Untitled"}”`);
  return service.perform(person, "deleteCanvas", { path: { canvas_id } });
}

export function renameCanvas({ service, person }: Work, canvas_id: string, title: string) {
  return service.perform(person, "updateCanvas", { path: { canvas_id }, body: { title } });
}

export const canvasCreation = defineChange(z.object({ title: text, content: text, folder: place }), {
  make({ service, person }, { title, content, folder }) {
    // The result isn't used: the call is there for its check, and comes first so that a failure
    // leaves no canvas behind.
    if (folder) folderFor(service.store, person, folder, "editor");
    // A title of spaces only is trimmed to an empty string and stored as null.
    const canvas = addCanvas(service, person, { title: title.trim() || null, content, folder_id: folder });
    return { path: `/m/${canvas.id}`, memory: { canvas_id: canvas.id, updated_at: canvas.updated_at } };
  },
  takeBack: removeUntouched,
});

export const canvasEdit = defineChange(
  z.object({ canvas_reference: canvasReference, old_str: z.string(), new_str: text }),
  {
    async make(work, { canvas_reference, old_str, new_str }) {
      const memory = await changeText(work, canvas_reference, (markdown) => {
        const changed = replacePassage(markdown, old_str, new_str);
        // Compared with undefined because an empty string is a valid result, as when the whole
        // text is replaced with nothing.
        if (changed !== undefined) return changed;
        throw new ServiceError(
          409,
          "The text that is to be replaced doesn't stand in the canvas any more. Compare the change with it.",
        );
      });
      return { path: `/m/${memory.canvas_id}`, memory };
    },
    takeBack: takeTextBack,
  },
);

export const canvasMove = defineChange(z.object({ canvas: canvasReference, folder: place }), {
  async make({ service, person }, { canvas, folder }) {
    const { id: canvas_id, folder_id: from } = canvasFor(service.store, person, canvas, "editor");
    await service.perform(person, "updateCanvas", { path: { canvas_id }, body: { folder_id: folder } });
    return { path: `/m/${canvas_id}`, memory: { canvas_id, from, to: folder } };
  },
  takeBack({ service, person }, { canvas_id, from, to }) {
    const { folder_id } = canvasFor(service.store, person, canvas_id, "editor");
    // If the canvas was moved from A to B and then by somebody to C, C differs from B, and the
    // canvas stays in C.
    if (folder_id !== to) throw changedSince("this canvas's place");
    return service.perform(person, "updateCanvas", { path: { canvas_id }, body: { folder_id: from } });
  },
});
