import { useQueries } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { describePanelTab } from "@/client/canvas/tabs/describe-panel-tab";
import { fileStatus } from "@/client/canvas/tabs/file-status";
import type { PanelItem, PanelTabId, PanelTabSources } from "@/client/canvas/tabs/panel-item";
import { parsePanelTabId } from "@/client/chat/panel/markers/panel-tab-id";
import { fileQueryOptions } from "@/client/core/queries/files";

interface PanelTabs {
  readonly tabs: readonly PanelItem[];
  readonly sources: PanelTabSources;
}

/** The open tabs with their names, and what is known of the things that they show. */
export function usePanelTabs(
  canvas: Canvas,
  openTabs: readonly PanelTabId[],
  hasUnviewedCanvasContent: boolean,
): PanelTabs {
  const fileIds = openTabs.flatMap((tab) => {
    const reference = parsePanelTabId(tab);
    return reference?.kind === "file" ? [reference.fileId] : [];
  });
  const files = useQueries({
    queries: fileIds.map(fileQueryOptions),
    combine: (answers) => new Map(answers.map((answer, index) => [fileIds[index] ?? "", fileStatus(answer)])),
  });
  const sources: PanelTabSources = {
    canvas,
    hasUnviewedCanvasContent,
    isTranscriptRecordingActive: false,
    hasUnviewedTranscriptContent: false,
    spaceNames: new Map(),
    files,
  };
  const tabs = openTabs.flatMap((tab) => describePanelTab(tab, sources) ?? []);
  return { tabs, sources };
}
