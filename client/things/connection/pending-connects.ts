import { useSyncExternalStore } from "react";
import { onSessionChange } from "@/client/core/session/session-change";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { MINUTE_MS } from "@/shared/durations";

/** How often the lists are read while somebody connects outside the client. */
export const CONNECT_POLL_INTERVAL_MS = 3000;
/** Long enough to sign in elsewhere with a second factor. */
export const CONNECT_TIME_LIMIT_MS = 5 * MINUTE_MS;

/** The user's own connections, or the installations for the whole organization. */
export type ConnectionScope = "user" | "org";

/** A connect goes on outside and may never end; a disconnect ends with its request. */
type PendingConnect =
  | {
      readonly kind: "connect";
      readonly loadingSince: number;
      /** The approvals that there were before: any other one ends it. */
      readonly approvals: ReadonlySet<string>;
    }
  | { readonly kind: "disconnect"; readonly loadingSince: number };

const pendingConnectMarks = new Map<string, PendingConnect>();
/** The views that watch a mark. */
const watchers = new Map<string, Set<() => void>>();

onSessionChange(() => {
  for (const key of [...pendingConnectMarks.keys()]) setMark(key, undefined);
});

/** What is under way for a system, the same for every view of the window. */
export function usePendingConnect(scope: ConnectionScope, system: string) {
  const key = `${scope}-${system}`;
  const pending = useSyncExternalStore(
    (watcher) => watch(key, watcher),
    () => pendingConnectMarks.get(key),
  );
  return {
    pending,
    /** Answers what ends the wait early. */
    startConnect(approvals: readonly string[]): () => void {
      const mark = { kind: "connect", loadingSince: Date.now(), approvals: new Set(approvals) } as const;
      setMark(key, mark);
      setTimeout(() => timeOut(key, system, mark), CONNECT_TIME_LIMIT_MS);
      return () => void endMark(key, mark);
    },
    startDisconnect(): PendingConnect {
      const mark = { kind: "disconnect", loadingSince: Date.now() } as const;
      setMark(key, mark);
      return mark;
    },
    /** Tells whether the mark still stood: of several views only the first one ends it. */
    end: (mark: PendingConnect) => endMark(key, mark),
  };
}

/** Says so only where somebody waits for it. */
function timeOut(key: string, system: string, mark: PendingConnect): void {
  const isWatched = watchers.has(key);
  if (!endMark(key, mark) || !isWatched) return;
  showErrorToast(`Setting up the ${system} integration timed out. Please try again.`);
}

function endMark(key: string, mark: PendingConnect): boolean {
  if (pendingConnectMarks.get(key) !== mark) return false;
  setMark(key, undefined);
  return true;
}

function setMark(key: string, mark: PendingConnect | undefined): void {
  if (mark) pendingConnectMarks.set(key, mark);
  else pendingConnectMarks.delete(key);
  for (const tell of [...(watchers.get(key) ?? [])]) tell();
}

function watch(key: string, watcher: () => void): () => void {
  const others = watchers.get(key) ?? new Set();
  watchers.set(key, others.add(watcher));
  return () => {
    others.delete(watcher);
    if (others.size === 0) watchers.delete(key);
  };
}
