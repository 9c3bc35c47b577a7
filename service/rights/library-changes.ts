import { isDeepStrictEqual } from "node:util";
import { type FolderRecord, folders, foldersIn } from "../records/folders";
import { groups } from "../records/groups";
import { people } from "../records/people";
import type { Change, Store } from "../store/store";
import { canOpen, folderIdAbove, type Shared } from "./levels";
import { endAll, gathered, type Onlooker } from "./onlooker";

/** Of more folders windows read the whole list instead. */
const MOST_NAMED = 10;

/**
 * Tells somebody of changes to the folders that they can open. Where nothing but some folders changed it names them.
 * Answers the function that ends it.
 */
export function onLibraryChange(
  store: Store,
  onlooker: Onlooker,
  tell: (folderIds?: readonly string[]) => void,
): () => void {
  const { userId } = onlooker;
  const named = new Set<string>();
  let isAnything = false;
  const { gather: tellSoon, endGathering } = gathered(onlooker, () => {
    tell(isAnything || named.size > MOST_NAMED ? undefined : [...named]);
    named.clear();
    isAnything = false;
  });
  const gather = (folders?: readonly FolderRecord[]) => {
    if (!tellSoon()) return;
    for (const { id } of folders ?? []) named.add(id);
    isAnything ||= !folders;
  };
  const opens = (item: Shared | undefined) =>
    item !== undefined && canOpen(store, people(store).get(userId), item);
  // Closed folders show only while an open one lies in them.
  const liesOpen = (record: FolderRecord, previous: FolderRecord) =>
    record.parent_id === previous.parent_id ||
    [record, previous].every(({ parent_id }) => !parent_id || opens(folders(store).get(parent_id)));

  return endAll([
    endGathering,
    folders(store).onChange((change) => {
      const record = recordOf(change);
      const { previous } = change;
      const [isOpen, wasOpen] = [opens(record), opens(previous)];
      if (!isOpen && !wasOpen) return;
      // To whom a folder opens or closes, all that lies in it comes or goes.
      const isOtherLibrary = !record || (previous && !(isOpen && wasOpen && liesOpen(record, previous)));
      if (isOtherLibrary) gather();
      else gather(previous && hasSameAccess(record, previous) ? [record] : withInner(store, record));
    }),
    groups(store).onChange((change) => {
      const isMember = recordOf(change)?.member_ids.includes(userId) ?? false;
      if (isMember !== (change.previous?.member_ids.includes(userId) ?? false)) gather();
    }),
    // Some folders are open to admins.
    people(store).onChange((change) => {
      const record = recordOf(change);
      if (record?.id === userId && record.role !== change.previous?.role) gather();
    }),
  ]);
}

function hasSameAccess(one: Shared, other: Shared): boolean {
  return folderIdAbove(one) === folderIdAbove(other) && isDeepStrictEqual(one.grants, other.grants);
}

/** With those that take over its access list. */
function withInner(store: Store, folder: FolderRecord): FolderRecord[] {
  const inner = foldersIn(store, folder.id).filter((each) => each.inherit_parent_permissions);
  return [folder, ...inner.flatMap((each) => withInner(store, each))];
}

function recordOf<T>(change: Change<T>): T | undefined {
  return change.kind === "put" ? change.record : undefined;
}
