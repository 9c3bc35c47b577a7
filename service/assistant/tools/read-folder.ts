/*
 * Lists what lies in one folder as lines of text with addresses, which the model can pass on to
 * this tool or to `read_canvas`. The folder must be open to the asker as a viewer before anything
 * in it is looked up. Inner folders come first, then the canvases by their last edit, cut to a
 * limit that the answer mentions.
 */
import { z } from "zod";
import { notFound } from "../../contract/service-error";
import { canvasesIn } from "../../records/canvases";
import { foldersIn } from "../../records/folders";
import { folderFor } from "../../rights/canvases-and-folders";
import { canOpen } from "../../rights/levels";
import { canvasAddress, showFound } from "./canvas-address";
import { asMaterial } from "./material";
import { defineTool } from "./tool";

const MOST_CANVASES = 100;

export const readFolder = defineTool({
  name: "read_folder",
  description:
    "Lists the canvases and the folders in a folder that the person may open, what was edited last first. read_canvas reads the texts.",
  input: z.object({
    folder: z.string().describe("Address or id of the folder, such as folder_…"),
  }),
  changes: "nothing",
  async run({ folder: named }, call) {
    const { store, address } = call.service;
    // The id may stand anywhere in the text, so a whole markdown link works as well as the bare
    // id.
    const id = /\bfolder_\w+/.exec(named)?.[0];
    if (!id) throw notFound("Folder");
    const folder = folderFor(store, call.asker, id, "viewer");
    const folderAddress = (folderId: string) => `${address}/folders/${folderId}`;
    const name = folder.name || "Untitled folder";
    showFound(call, "folder", name, folderAddress(id));

    // An inner folder can be closed to somebody who may open the outer one, so each is checked by
    // itself.
    const folders = foldersIn(store, id).filter((inner) => canOpen(store, call.asker, inner));
    // Sorts a copy, so the list that `canvasesIn` gave stays in its order.
    const canvases = [...canvasesIn(store, id)].sort((a, b) => b.updated_at.localeCompare(a.updated_at));
    const lines = [
      ...folders.map((inner) => `folder “${inner.name}” (${folderAddress(inner.id)})`),
      ...canvases
        .slice(0, MOST_CANVASES)
        .map(
          ({ id: canvasId, title, updated_at }) =>
            `canvas “${title || "Untitled"}” (${canvasAddress(call, canvasId)}), edited ${updated_at}`,
        ),
    ];
    // With 130 canvases 30 are left. With 100 or fewer this is zero or negative, and no line is
    // added.
    const left = canvases.length - MOST_CANVASES;
    if (left > 0) lines.push(`(${left} older canvases aren't listed.)`);
    return { output: asMaterial(name, lines.join("\n") || "(Nothing lies in it yet.)") };
  },
});
