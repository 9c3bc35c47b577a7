import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import type { CanvasHistoryEntry } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { showVersion } from "./show-version";

interface VersionDiffPreview {
  readonly selectedVersion: CanvasHistoryEntry | null;
  /** The versions that are loaded, newest first. */
  readonly versions: readonly CanvasHistoryEntry[];
  readonly editor: Editor | null;
  readonly canvasId: string;
}

/** Keeps an editor showing the selected version, with what changed in it. */
export function useVersionDiffPreview({
  selectedVersion,
  versions,
  editor,
  canvasId,
}: VersionDiffPreview): void {
  const previous = usePreviousVersion(selectedVersion, versions, canvasId);
  useEffect(() => {
    if (editor && selectedVersion) showVersion(editor, selectedVersion, previous);
  }, [editor, selectedVersion, previous]);
}

function usePreviousVersion(
  selected: CanvasHistoryEntry | null,
  versions: readonly CanvasHistoryEntry[],
  canvasId: string,
): CanvasHistoryEntry | undefined {
  const isFirst = !selected || selected.version === 1;
  const isLastLoaded = selected !== null && versions.at(-1)?.id === selected.id;
  // Under the selected version's own key: an answer that comes late is never taken for another version's.
  const { data, error } = useApiQuery(
    "get",
    "/canvas/{canvas_id}/history",
    { params: { path: { canvas_id: canvasId }, query: { size: 2, after: selected?.id ?? "" } } },
    { enabled: !isFirst && isLastLoaded, staleTime: Number.POSITIVE_INFINITY },
  );
  useEffect(() => {
    if (error) appBridge.logger.error("Failed to fetch previous version", { error });
  }, [error]);
  if (isFirst) return undefined;
  return isLastLoaded ? data?.data[0] : versions[versions.indexOf(selected) + 1];
}
