import { files } from "../files/files";
import { addPlace, type FilePlace } from "../records/file-places";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { canOpenFile } from "./files";

const START = "file_";
const FILE_IDS = /file_[0-9a-z]{26}/g;

export function fileIdsIn(text: string): ReadonlySet<string> {
  return new Set(text.match(FILE_IDS));
}

/**
 * Opens the files that somebody names in an edit to the readers of the place, as far as the writer may open them.
 * An id that only was typed letter by letter, or guessed, opens nothing.
 */
export function showFilesNamedIn(store: Store, edit: Uint8Array, person: Person, place: FilePlace): void {
  const bytes = Buffer.from(edit.buffer, edit.byteOffset, edit.byteLength);
  // Nearly every edit is a letter.
  if (!bytes.includes(START)) return;
  for (const id of fileIdsIn(bytes.toString("latin1"))) {
    const file = files(store).get(id);
    if (file && canOpenFile(store, person, file)) addPlace(store, id, place);
  }
}
