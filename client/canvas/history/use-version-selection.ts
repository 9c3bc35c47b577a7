import { useEffect, useState } from "react";
import type { CanvasHistoryEntry } from "@/api/types";
import { chooseVersion } from "./choose-version";
import type { useCanvasHistory } from "./use-canvas-history";

interface VersionSelection {
  readonly selectedVersion: CanvasHistoryEntry | null;
  readonly select: (version: CanvasHistoryEntry | null) => void;
}

/**
 * The version on show. One is chosen when the history opens and when another is asked for, and never by itself in
 * between: after a deletion there is none.
 */
export function useVersionSelection(
  history: ReturnType<typeof useCanvasHistory>,
  versions: readonly CanvasHistoryEntry[],
  requestedId: string | null,
): VersionSelection {
  const [selectedId, setSelectedId] = useState<string | null>(null);
  const [appliedId, setAppliedId] = useState<string | null>();
  const { hasNextPage, isFetching, isFetchingNextPage, isFetchNextPageError, fetchNextPage } = history;

  const isSettled = versions.length > 0 && (!isFetching || isFetchingNextPage);
  const choice =
    isSettled && appliedId !== requestedId
      ? chooseVersion({ versions, requestedId, hasNextPage, isFetchingNextPage })
      : null;
  if (choice?.type === "select") {
    setSelectedId(choice.version.id);
    setAppliedId(requestedId);
  }
  // A page that failed is tried again by the end of the list.
  const isPageWanted = choice?.type === "fetchNextPage" && !isFetchNextPageError;
  useEffect(() => {
    if (isPageWanted) void fetchNextPage();
  }, [isPageWanted, fetchNextPage]);

  return {
    selectedVersion: versions.find(({ id }) => id === selectedId) ?? null,
    select: (version) => setSelectedId(version?.id ?? null),
  };
}
