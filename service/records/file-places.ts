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

/** The ids of all chats in which files were shown. */
export function chatsWithFiles(store: Store): ReadonlySet<string> {
  const places = filePlaces(store)
    .list()
    .flatMap((file) => file.places);
  return new Set(places.filter(({ kind }) => kind === "chat").map(({ id }) => id));
}
