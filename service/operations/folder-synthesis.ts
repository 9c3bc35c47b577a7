import { openConversation } from "../assistant/conversation";
import { synthesisQuestion } from "../assistant/folder-synthesis";
import type { ServiceContext } from "../context";
import { addCanvas } from "../records/add-canvas";
import { type CanvasRecord, canvases } from "../records/canvases";
import { chats, chatsOf, newChat } from "../records/chats";
import { type FolderRecord, folders } from "../records/folders";
import type { Person } from "../records/people";
import { folderFor } from "../rights/canvases-and-folders";
import { canChange } from "../rights/levels";
import { operations } from "./operations";

const CHAT = { title: "Synthesis", is_shared: true };

export const folderSynthesis = operations({
  synthesizeFolder({ user, path, store, service }) {
    const folder = folderFor(store, user, path.folder_id, "editor");
    const { canvas, chat } = store.transaction(() => {
      const last = lastSynthesis(service, user, folder);
      return last ? beginAnew(service, user, last) : firstSynthesis(service, user, folder);
    });
    if (chat) {
      const text = synthesisQuestion(folder, service.address);
      openConversation(service, chat).post(user, [{ type: "text", text }]);
    }
    return { data: { canvas_id: canvas.id } };
  },
});

/** One that was moved elsewhere is its owner's now. */
function lastSynthesis(
  { store }: ServiceContext,
  user: Person,
  { id, synthesis_canvas_id }: FolderRecord,
): CanvasRecord | undefined {
  const canvas = synthesis_canvas_id ? canvases(store).get(synthesis_canvas_id) : undefined;
  return canvas?.folder_id === id && canChange(store, user, canvas) ? canvas : undefined;
}

function firstSynthesis(service: ServiceContext, user: Person, folder: FolderRecord) {
  const { store } = service;
  const title = `${folder.name || "Untitled folder"}: synthesis`;
  const canvas = addCanvas(service, user, { canvas_type: "synthesis", title, folder_id: folder.id }, CHAT);
  folders(store).patch(folder.id, { synthesis_canvas_id: canvas.id });
  return { canvas, chat: chatsOf(store, canvas.id)[0] };
}

/** The chats of earlier times stay in the archive. */
function beginAnew({ store, clock, conversations }: ServiceContext, user: Person, canvas: CanvasRecord) {
  const now = new Date(clock.now()).toISOString();
  for (const { id, purpose, archived_at } of chatsOf(store, canvas.id)) {
    if (purpose !== "default" || archived_at) continue;
    // Two at work would write over each other.
    conversations.get(id)?.interrupt(user);
    chats(store).patch(id, { archived_at: now });
  }
  const chat = newChat({ canvas_id: canvas.id, creator_id: user.id, created_at: now, ...CHAT });
  return { canvas, chat: chats(store).put(chat) };
}
