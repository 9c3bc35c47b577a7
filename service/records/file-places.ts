import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/** A canvas's text, its action items, or a chat. */
export interface FilePlace {
  readonly kind: "text" | "action_items" | "chat";
  /** Of the canvas or chat. */
  readonly id: string;
}

/** Where a file was shown by somebody who could open it. Under the file's own id. */
interface FilePlaces extends StoredRecord {
  readonly places: readonly FilePlace[];
}

const filePlaces = collection<FilePlaces>("file-places");

export function placesOf(store: Store, fileId: string): readonly FilePlace[] {
  return filePlaces(store).get(fileId)?.places ?? [];
}

/** Opens a file to everybody who can open the place. Whoever puts it there must be able to open it themselves. */
export function addPlace(store: Store, fileId: string, place: FilePlace): void {
  const places = placesOf(store, fileId);
  if (places.some(({ kind, id }) => kind === place.kind && id === place.id)) return;
  filePlaces(store).put({ id: fileId, places: [...places, place] });
}

const filesInChat = lookup(filePlaces, ({ places }) =>
  places.filter(({ kind }) => kind === "chat").map(({ id }) => id),
);

/** Whether any file was shown in the chat. */
export function hasFiles(store: Store, chatId: string): boolean {
  return filesInChat(store, chatId).length > 0;
}
