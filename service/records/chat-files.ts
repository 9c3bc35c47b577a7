import { files, type StoredFile } from "../files/files";
import type { Store } from "../store/store";
import { type ChatEntry, entriesOf, filesOf } from "./chat-log";
import type { ChatRecord } from "./chats";
import { hasFiles } from "./file-places";

/** The files that stand in chats, each once. What somebody took out of a chat again isn't among them. */
export function filesOfChats(store: Store, chats: readonly ChatRecord[]): StoredFile[] {
  // A canvas has many chats, and few of them hold files: only those are read.
  const ids = chats
    .filter(({ id }) => hasFiles(store, id))
    .flatMap(({ id }) => entriesOf(store, id).flatMap(ownFilesOf));
  return [...new Set(ids)].flatMap((id) => {
    const file = files(store).get(id);
    return file?.status === "ready" && file.is_listed ? [file] : [];
  });
}

/** Without the pictures that comments bring along. */
function ownFilesOf(entry: ChatEntry): string[] {
  if (!("content" in entry)) return filesOf(entry);
  return entry.content.flatMap((block) => (block.type === "file" ? [block.file_id] : []));
}
