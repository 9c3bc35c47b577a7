import { growingCollection } from "../store/growing-collection";
import { collection, type Store, type StoredRecord } from "../store/store";

/** A canvas's text, its action items, or a chat. */
export interface FilePlace {
  readonly kind: "text" | "action_items" | "chat";
  /** Of the canvas or chat. */
  readonly id: string;
}

/** A file and a place where it was shown by somebody who could open it. */
interface ShownFile extends StoredRecord {
  readonly file_id: string;
  readonly kind: FilePlace["kind"];
  readonly place_id: string;
}

const shownFiles = growingCollection<ShownFile>("shown-files", { by: ["file_id", "place_id"] });

export function placesOf(store: Store, fileId: string): readonly FilePlace[] {
  return shownFiles(store)
    .listBy("file_id", fileId)
    .map(({ kind, place_id }) => ({ kind, id: place_id }));
}

/** Opens a file to everybody who can open the place. Whoever puts it there must be able to open it themselves. */
export function addPlace(store: Store, fileId: string, { kind, id: place_id }: FilePlace): void {
  const id = `${fileId}/${kind}/${place_id}`;
  if (!shownFiles(store).get(id)) shownFiles(store).put({ id, file_id: fileId, kind, place_id });
}

/** Whether any file was shown in the chat. */
export function hasFiles(store: Store, chatId: string): boolean {
  return shownFiles(store).listBy("place_id", chatId).length > 0;
}

/** Earlier versions stored the places of a file together, under its id. */
export function readPlacesByFile(store: Store): void {
  const before = collection<StoredRecord & { readonly places: readonly FilePlace[] }>("file-places")(store);
  store.transaction(() => {
    for (const { id, places } of before.list()) {
      for (const place of places) addPlace(store, id, place);
      before.remove(id);
    }
  });
}
