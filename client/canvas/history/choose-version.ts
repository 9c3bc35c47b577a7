import type { CanvasHistoryEntry } from "@/api/types";

export interface VersionRequest {
  /** The versions that are loaded, newest first. */
  readonly versions: readonly CanvasHistoryEntry[];
  readonly requestedId: string | null;
  readonly hasNextPage: boolean;
  readonly isFetchingNextPage: boolean;
}

export type VersionChoice =
  { readonly type: "select"; readonly version: CanvasHistoryEntry } | { readonly type: "fetchNextPage" };

/** Which version a history shows when it opens: the one that was asked for, once it is loaded, or the newest. */
export function chooseVersion({
  versions,
  requestedId,
  hasNextPage,
  isFetchingNextPage,
}: VersionRequest): VersionChoice | null {
  const [newest] = versions;
  const requested = requestedId ? versions.find(({ id }) => id === requestedId) : newest;
  if (requested) return { type: "select", version: requested };
  if (isFetchingNextPage) return null;
  if (hasNextPage) return { type: "fetchNextPage" };
  // It was deleted meanwhile.
  return newest ? { type: "select", version: newest } : null;
}
