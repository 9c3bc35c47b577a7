import { isDeepStrictEqual } from "node:util";
import { requestOrigin } from "../operations/request-origin";
import { type CanvasRecord, canvases } from "../records/canvases";
import { folders } from "../records/folders";
import { groups } from "../records/groups";
import { people } from "../records/people";
import type { Change, Store } from "../store/store";
import { canOpen, type Shared } from "./levels";

/** What one request changes at once is told once. */
const GATHER_MS = 50;

interface Onlooker {
  readonly userId: string;
  /** The window that hears of it: it knows what it has changed itself. */
  readonly clientSessionId: string | null;
}

/**
 * Tells somebody of changes to the folders that they can open, and of canvases that others let them into or take from
 * them. Answers the function that ends it.
 */
export function onLibraryChange(
  store: Store,
  { userId, clientSessionId }: Onlooker,
  tell: () => void,
): () => void {
  let timer: NodeJS.Timeout | undefined;
  const gather = () => {
    const origin = requestOrigin();
    const isOwnChange = clientSessionId !== null && origin?.clientSessionId === clientSessionId;
    if (isOwnChange) return;
    timer ??= setTimeout(() => {
      timer = undefined;
      tell();
    }, GATHER_MS);
  };
  const opens = (item: Shared | undefined) =>
    item !== undefined && canOpen(store, people(store).get(userId), item);

  const endings = [
    folders(store).onChange((change) => {
      if (opens(recordOf(change)) || opens(change.previous)) gather();
    }),
    canvases(store).onChange((change) => {
      const { previous } = change;
      const record = recordOf(change);
      // A new one shows when its list is read next, and most changes are edits.
      if (!previous || (record && hasSameAccess(record, previous))) return;
      if (opens(record) !== opens(previous)) gather();
    }),
    groups(store).onChange((change) => {
      const isMember = recordOf(change)?.member_ids.includes(userId) ?? false;
      if (isMember !== (change.previous?.member_ids.includes(userId) ?? false)) gather();
    }),
  ];
  return () => {
    clearTimeout(timer);
    for (const end of endings) end();
  };
}

function hasSameAccess(one: CanvasRecord, other: CanvasRecord): boolean {
  return one.folder_id === other.folder_id && isDeepStrictEqual(one.grants, other.grants);
}

function recordOf<T>(change: Change<T>): T | undefined {
  return change.kind === "put" ? change.record : undefined;
}
