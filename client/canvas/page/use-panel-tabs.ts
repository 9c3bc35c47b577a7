/*
 * Turns the ids of open tabs into items that can be drawn. The ids decide which files are queried
 * and whether the names of spaces are; the answers and the caller's state form the sources from
 * which each tab is described.
 */
import { useQueries, useQuery } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { describePanelTab } from "@/client/canvas/tabs/describe-panel-tab";
import { fileStatus } from "@/client/canvas/tabs/file-status";
import type { PanelItem, PanelTabId, PanelTabSources } from "@/client/canvas/tabs/panel-item";
import { parsePanelTabId } from "@/client/chat/panel/markers/panel-tab-id";
import { fileQueryOptions } from "@/client/core/queries/files";
import { connectionDependentQuery } from "@/client/core/queries/spaces";
import { isSpaceKey, type SpaceKey } from "@/client/things/connection/space-keys";

interface PanelTabs {
  readonly tabs: readonly PanelItem[];
  readonly sources: PanelTabSources;
}

/** The open tabs with their names, and what is known of the things that they show. */
export function usePanelTabs(
  canvas: Canvas,
  openTabs: readonly PanelTabId[],
  state: Omit<PanelTabSources, "canvas" | "spaceNames" | "files">,
): PanelTabs {
  const fileIds = openTabs.flatMap((tab) => {
    const reference = parsePanelTabId(tab);
    return reference?.kind === "file" ? [reference.fileId] : [];
  });
  // Answers come in the order of the queries, so an answer's index finds its file id.
  const files = useQueries({
    queries: fileIds.map(fileQueryOptions),
    combine: (answers) => new Map(answers.map((answer, index) => [fileIds[index] ?? "", fileStatus(answer)])),
  });
  // Names are fetched only if the canvas lies in a space or a tab shows one.
  const spaceNames = useSpaceNames(canvas.space_key != null || openTabs.some(isSpaceTab));
  const sources: PanelTabSources = { ...state, canvas, spaceNames, files };
  // A tab without a description drops out, so there can be fewer items than open tabs.
  const tabs = openTabs.flatMap((tab) => describePanelTab(tab, sources) ?? []);
  return { tabs, sources };
}

/**
 * One shared map, so that the value keeps its identity between renders while there is no data.
 */
const NO_NAMES: ReadonlyMap<SpaceKey, string> = new Map();

function useSpaceNames(isWanted: boolean): ReadonlyMap<SpaceKey, string> {
  const { data = NO_NAMES } = useQuery({
    ...connectionDependentQuery,
    enabled: isWanted,
    select: ({ data }) => new Map(data.flatMap(({ key, name }) => (isSpaceKey(key) ? [[key, name]] : []))),
  });
  return data;
}

function isSpaceTab(tab: PanelTabId): boolean {
  return parsePanelTabId(tab)?.kind === "space";
}
