import { notFound } from "../contract/service-error";
import { accessLevel, isMember } from "../records/access";
import { attachmentsOf } from "../records/canvas-attachments";
import { canvasAccess, canvases } from "../records/canvases";
import { chatLog, namesFile } from "../records/chat-log";
import { chats, isChatOpenTo } from "../records/chats";
import type { Person } from "../records/people";
import { queuedMessages } from "../records/queued-messages";
import type { Store } from "../store/store";
import { files, type StoredFile } from "./files";

/** A file is open to who uploaded it, and to everybody who can open a canvas or a chat in which it stands. */
export function readableFile(store: Store, user: Person, id: string): StoredFile {
  const file = files(store).get(id);
  if (file?.status !== "ready") throw notFound("File");
  if (file.owner_id !== user.id && !isInOpenCanvas(store, user, id) && !isInOpenChat(store, user, id)) {
    throw notFound("File");
  }
  return file;
}

/** A stored file that the person uploaded: only such a one becomes a picture or an icon. */
export function ownFile(store: Store, user: Person, id: string): StoredFile {
  const file = files(store).get(id);
  if (file?.status !== "ready" || file.owner_id !== user.id) throw notFound("File");
  return file;
}

function isInOpenCanvas(store: Store, user: Person, fileId: string): boolean {
  return canvases(store)
    .list()
    .some((canvas) => {
      const access = canvasAccess(canvas);
      if (canvas.content.includes(fileId) && accessLevel(store, user, access)) return true;
      // Who only has the canvas's link sees its text, not what is attached to it.
      const isAttached = attachmentsOf(store, canvas.id).some(({ file_id }) => file_id === fileId);
      return isAttached && isMember(store, user, access);
    });
}

function isInOpenChat(store: Store, user: Person, fileId: string): boolean {
  const places = [...chatLog(store).list(), ...queuedMessages(store).list()];
  return places.some((place) => namesFile(place, fileId) && canOpenChat(store, user, place.chat_id));
}

function canOpenChat(store: Store, user: Person, chatId: string): boolean {
  const chat = chats(store).get(chatId);
  const canvas = chat && canvases(store).get(chat.canvas_id);
  if (!chat || !canvas) return false;
  return isChatOpenTo(chat, user) && accessLevel(store, user, canvasAccess(canvas)) !== null;
}
