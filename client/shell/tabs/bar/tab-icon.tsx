/*
 * Picks a tab's icon: a canvas or folder is drawn from its own record, other pages by their path.
 */
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { Icon } from "@/client/kit/icons/icon";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { describePage } from "./describe-page";
import { useTabRecord } from "./use-tab-record";

/** What stands for the page of a tab. */
export function TabIcon({ path }: { readonly path: string }) {
  const { features } = useFeaturesConfig();
  // While neither record is there, the icon falls through to the one for the path, so there is
  // always something to draw.
  const { canvas, folder } = useTabRecord(path);
  if (canvas) return getCanvasIcon(canvas, "sm", true).icon;
  if (folder) return <FolderIcon icon={folder.icon} iconUrl={folder.icon_url} filled />;
  return <Icon name={describePage(path, features)?.icon ?? "IconNotepad"} filled />;
}
