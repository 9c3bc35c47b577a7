import { useQuery } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { folderIdFromHref } from "@/client/core/links/link-address";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { Icon } from "@/client/kit/icons/icon";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { env } from "@/shared/env/page-env";
import { getPageIcon } from "./page-icon";

export interface TabIconProps {
  readonly path: string;
  /** As far as the window knows it: a tab asks for no record that nobody has opened. */
  readonly canvas: Canvas | undefined;
}

/** What stands for the page of a tab. */
export function TabIcon({ path, canvas }: TabIconProps) {
  const { features } = useFeaturesConfig();
  const folderId = folderIdFromHref(path, env.KORVEL_WEB_BASE_URL);
  if (canvas) return getCanvasIcon(canvas, "sm", true).icon;
  if (folderId) return <TabFolderIcon folderId={folderId} />;
  return <Icon name={getPageIcon(path.replace(/\?.*/, ""), features)} filled />;
}

function TabFolderIcon({ folderId }: { readonly folderId: string }) {
  const { data } = useQuery({ ...folderQueryOptions(folderId), enabled: false });
  const folder = data?.data;
  return <FolderIcon icon={folder?.icon} iconUrl={folder?.icon_url} filled />;
}
