/*
 * Derives a canvas id and a folder id from a tab's path and reads both records from the query
 * cache, where either stays undefined until something else has loaded it.
 */
import { useQuery } from "@tanstack/react-query";
import type { Canvas, Folder } from "@/api/types";
import { canvasIdFromHref, folderIdFromHref } from "@/client/core/links/link-address";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { env } from "@/shared/env/page-env";

export interface TabRecord {
  readonly canvas: Canvas | undefined;
  readonly folder: Folder | undefined;
}

/** What a tab's page shows, where the window has read it already: a tab asks for nothing. */
export function useTabRecord(path: string): TabRecord {
  const canvasId = canvasIdFromHref(path, env.KORVEL_WEB_BASE_URL) ?? "";
  const folderId = folderIdFromHref(path, env.KORVEL_WEB_BASE_URL) ?? "";
  // A disabled query still watches its cache entry, so the tab is drawn anew once the record
  // arrives or changes.
  const canvas = useQuery({ ...canvasQueryOptions(canvasId), enabled: false });
  const folder = useQuery({ ...folderQueryOptions(folderId), enabled: false });
  return { canvas: canvas.data?.data, folder: folder.data?.data };
}
