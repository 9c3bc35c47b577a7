import { notFound } from "../contract/service-error";
import { files, type StoredFile } from "../files/files";
import { revisionsWith } from "../records/attachment-revisions";
import { attachmentsWith } from "../records/canvas-attachments";
import { canvases } from "../records/canvases";
import { chats } from "../records/chats";
import { type FilePlace, placesOf } from "../records/file-places";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { canOpenChat } from "./chats";
import { canOpen, isMember, opensOwn, type Reader } from "./levels";

/**
 * A file is open to who uploaded it, and to everybody who can open a canvas or a chat that it was put into. That holds
 * for the older versions of an attached file, too.
 */
export function canOpenFile(store: Store, person: Reader | undefined, file: StoredFile): boolean {
  return (
    (person !== undefined && ownsFile(person, file) && opensOwn(person, file.id)) ||
    placesOf(store, file.id).some((place) => canOpenPlace(store, person, place)) ||
    attachmentsWith(store, file.id).some(({ canvas_id }) => isMemberOf(store, person, canvas_id)) ||
    revisionsWith(store, file.id).some(({ canvas_id }) => isMemberOf(store, person, canvas_id))
  );
}

/** Only somebody's own file becomes a picture or an icon: everybody sees those. */
function ownsFile(person: Person | undefined, file: StoredFile): boolean {
  return person !== undefined && file.owner_id === person.id;
}

/** The stored file, if the person may open it. */
export function fileFor(store: Store, person: Person | undefined, id: string): StoredFile {
  const file = files(store).get(id);
  if (file?.status !== "ready" || !canOpenFile(store, person, file)) throw notFound("File");
  return file;
}

/** The stored file, if the person uploaded it. */
export function ownFileFor(store: Store, person: Person, id: string): StoredFile {
  const file = files(store).get(id);
  if (file?.status !== "ready" || !ownsFile(person, file)) throw notFound("File");
  return file;
}

function canOpenPlace(store: Store, person: Person | undefined, place: FilePlace): boolean {
  switch (place.kind) {
    case "chat": {
      const chat = chats(store).get(place.id);
      return chat !== undefined && canOpenChat(store, person, chat);
    }
    case "text": {
      const canvas = canvases(store).get(place.id);
      return canvas !== undefined && canOpen(store, person, canvas);
    }
    // Who only has the canvas's link sees its text, and nothing that stands beside it.
    case "action_items":
      return isMemberOf(store, person, place.id);
  }
}

function isMemberOf(store: Store, person: Person | undefined, canvasId: string): boolean {
  const canvas = canvases(store).get(canvasId);
  return canvas !== undefined && isMember(store, person, canvas);
}
