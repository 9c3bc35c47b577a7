/*
 * Goes through all canvases and chats in one transaction and adds a place for each file that they
 * mention, provided that file and canvas belong to the same organisation. Canvases and chats must
 * therefore be in the store before this runs.
 */
import type { ServiceContext } from "../context";
import { files } from "../files/files";
import { canvases } from "../records/canvases";
import { entriesOf, filesOf } from "../records/chat-log";
import { chats } from "../records/chats";
import { addPlace, type FilePlace } from "../records/file-places";
import { queueOf } from "../records/queued-messages";
import { fileIdsIn } from "../rights/show-files";

/**
 * Notes where files already stand. Nobody knows any more who put them there: they count where their own
 * organisation works.
 */
export function seedFilePlaces({ store }: ServiceContext): void {
  const show = (ids: Iterable<string>, place: FilePlace, canvasId: string | undefined) => {
    // Stays undefined for a chat without a canvas or with one that isn't found, and then no file
    // of it gets a place.
    const organization = canvasId && canvases(store).get(canvasId)?.organization_id;
    for (const id of ids) {
      if (organization && files(store).get(id)?.organization_id === organization) addPlace(store, id, place);
    }
  };
  store.transaction(() => {
    for (const { id, content } of canvases(store).list()) show(fileIdsIn(content), { kind: "text", id }, id);
    for (const { id, canvas_id } of chats(store).list()) {
      // Messages still in the queue count too, so their files get the chat as a place like those
      // already in the log.
      const entries = [...entriesOf(store, id), ...queueOf(store, id)];
      show(entries.flatMap(filesOf), { kind: "chat", id }, canvas_id);
    }
  });
}
