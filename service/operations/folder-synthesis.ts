/*
 * Has a folder synthesized for somebody with editor rights on it and answers with the id of the
 * canvas that results.
 */
import { synthesizeFolder } from "../automations/synthesize-folder";
import { folderFor } from "../rights/canvases-and-folders";
import { operations } from "./operations";

export const folderSynthesis = operations({
  synthesizeFolder({ user, path, store, service }) {
    const folder = folderFor(store, user, path.folder_id, "editor");
    return { data: { canvas_id: synthesizeFolder(service, folder, user).id } };
  },
});
