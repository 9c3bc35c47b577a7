import { openConversation } from "../assistant/conversation";
import { synthesisQuestion } from "../assistant/folder-synthesis";
import type { ServiceContext } from "../context";
import { addCanvas } from "../records/add-canvas";
import { type CanvasRecord, canvases } from "../records/canvases";
import { chats, chatsOf, newChat } from "../records/chats";
import { type FolderRecord, folders } from "../records/folders";
import { type Person, people } from "../records/people";
import { canChange } from "../rights/levels";

const CHAT = { title: "Synthesis", is_shared: true };

/** Lets the assistant draw a folder together, in a new chat of the folder's one synthesis. */
export function synthesizeFolder(
  service: ServiceContext,
  folder: FolderRecord,
  person: Person,
): CanvasRecord {
  const { store, clock } = service;
  const { canvas, chat } = store.transaction(() => {
    const last = lastSynthesis(service, person, folder);
    const begun = last ? beginAnew(service, person, last) : firstSynthesis(service, person, folder);
    folders(store).patch(folder.id, {
      synthesis_canvas_id: begun.canvas.id,
      synthesized_at: clock.iso(),
    });
    return begun;
  });
  if (chat) {
    const text = synthesisQuestion(folder, service.address);
    openConversation(service, chat).post(person, [{ type: "text", text }], {
      saidBy: instructorOf(service, folder),
    });
  }
  return canvas;
}

/** Whoever can't change the folder any more doesn't read what is written there. */
function instructorOf({ store }: ServiceContext, folder: FolderRecord): string[] {
  const id = folder.synthesis_instructed_by;
  return id && canChange(store, people(store).get(id), folder) ? [id] : [];
}

/** One that was moved elsewhere is its owner's now. */
function lastSynthesis(
  { store }: ServiceContext,
  person: Person,
  { id, synthesis_canvas_id }: FolderRecord,
): CanvasRecord | undefined {
  const canvas = synthesis_canvas_id ? canvases(store).get(synthesis_canvas_id) : undefined;
  return canvas?.folder_id === id && canChange(store, person, canvas) ? canvas : undefined;
}

function firstSynthesis(service: ServiceContext, person: Person, { id, name }: FolderRecord) {
  const title = `${name || "Untitled folder"}: synthesis`;
  const canvas = addCanvas(service, person, { canvas_type: "synthesis", title, folder_id: id }, CHAT);
  return { canvas, chat: chatsOf(service.store, canvas.id)[0] };
}

/** The chats of earlier times stay in the archive. */
function beginAnew({ store, clock, conversations }: ServiceContext, person: Person, canvas: CanvasRecord) {
  const now = clock.iso();
  for (const { id, purpose, archived_at } of chatsOf(store, canvas.id)) {
    if (purpose !== "default" || archived_at) continue;
    // Two at work would write over each other.
    conversations.get(id)?.interrupt(person);
    chats(store).patch(id, { archived_at: now });
  }
  const chat = newChat({ canvas_id: canvas.id, creator_id: person.id, created_at: now, ...CHAT });
  return { canvas, chat: chats(store).put(chat) };
}
