import { isDeepStrictEqual } from "node:util";
import { requestOrigin } from "../operations/request-origin";
import { automationRuns } from "../records/automation-runs";
import { automations } from "../records/automations";
import { type CanvasRecord, canvases } from "../records/canvases";
import { type FolderRecord, folders, foldersIn } from "../records/folders";
import { groups } from "../records/groups";
import { people } from "../records/people";
import type { Change, Store } from "../store/store";
import { canOpen, folderIdAbove, type Shared } from "./levels";

/** What one request changes at once is told once. */
const GATHER_MS = 50;

/** Of more folders windows read the whole list instead. */
const MOST_NAMED = 10;

interface Onlooker {
  readonly userId: string;
  /** The window that hears of it: it knows what it has changed itself. */
  readonly clientSessionId: string | null;
}

/**
 * Tells somebody of changes to the folders that they can open, and of canvases that others let them into or take from
 * them. Where nothing but some folders changed it names them. Answers the function that ends it.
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
    canvases(store).onChange((change) => {
      const { previous } = change;
      const record = recordOf(change);
      // A wiki's first page shows its pages to all who read it.
      if (record?.canvas_type === "wiki" && isRenamed(change) && opens(record)) gather();
      // A new one shows when its list is read next, and most changes are edits.
      if (!previous || (record && hasSameAccess(record, previous))) return;
      if (opens(record) !== opens(previous)) gather();
    }),
    groups(store).onChange((change) => {
      const isMember = recordOf(change)?.member_ids.includes(userId) ?? false;
      if (isMember !== (change.previous?.member_ids.includes(userId) ?? false)) gather();
    }),
  ]);
}

/** Tells somebody of changes to what the list of automations shows of those that they can open, and of their runs. */
export function onAutomationChange(store: Store, onlooker: Onlooker, tell: () => void): () => void {
  const { gather, endGathering } = gathered(onlooker, tell);
  const gatherOf = (canvas: CanvasRecord | undefined) => {
    if (canvas && canOpen(store, people(store).get(onlooker.userId), canvas)) gather();
  };
  return endAll([
    endGathering,
    automations(store).onChange((change) => {
      gatherOf(canvases(store).get((recordOf(change) ?? change.previous)?.canvas_id ?? ""));
    }),
    automationRuns(store).onChange((change) => {
      const automation = automations(store).get(recordOf(change)?.automation_id ?? "");
      if (automation && !change.previous) gatherOf(canvases(store).get(automation.canvas_id));
    }),
    canvases(store).onChange((change) => {
      const record = recordOf(change);
      if (record?.canvas_type === "agent" && isRenamed(change)) gatherOf(record);
    }),
  ]);
}

/** Tells once of changes that come together, and never of what the onlooker's own window has changed. */
function gathered({ clientSessionId }: Onlooker, tell: () => void) {
  let timer: NodeJS.Timeout | undefined;
  return {
    /** Answers whether it will be told. */
    gather() {
      const isOwnChange = clientSessionId !== null && requestOrigin()?.clientSessionId === clientSessionId;
      if (isOwnChange) return false;
      timer ??= setTimeout(() => {
        timer = undefined;
        tell();
      }, GATHER_MS);
      return true;
    },
    endGathering: () => clearTimeout(timer),
  };
}

function endAll(endings: readonly (() => void)[]): () => void {
  return () => {
    for (const end of endings) end();
  };
}

/** Also by whoever has just made it. */
function isRenamed(change: Change<CanvasRecord>): boolean {
  const record = recordOf(change);
  return record?.title !== change.previous?.title || record?.icon !== change.previous?.icon;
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
