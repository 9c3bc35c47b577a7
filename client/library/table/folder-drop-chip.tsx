import type { Folder } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { cn } from "@/client/kit/cn";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { useCanvasDropTarget } from "./use-canvas-drop-target";

/** So many letters always fit, and need no edge that cuts them off: in a thousand rows the browser feels each of those. */
const FITTING_LENGTH = 14;

interface FolderDropChipProps {
  readonly folder: Folder;
  readonly className?: string;
}

/** Where a canvas lies: leads to the folder, and takes canvases that are dropped on it. */
export function FolderDropChip({ folder, className }: FolderDropChipProps) {
  const { isDragOver, dragHandlers } = useCanvasDropTarget(folder);
  const name = folder.name || "Untitled folder";
  return (
    <AppLink
      unstyled
      to="/folders/$folderId"
      params={{ folderId: folder.id }}
      data-tab-title={name}
      draggable={false}
      analyticsId="open-folder"
      analyticsCategory="memo-item"
      {...dragHandlers}
      className={cn(
        "flex h-6 min-w-0 items-center gap-1.5 rounded-md px-1 text-secondary-foreground hover:underline",
        isDragOver && "bg-main-50 ring-2 ring-primary",
        className,
      )}
    >
      <FolderIcon icon={folder.icon} iconUrl={folder.icon_url} className="size-3.5 text-icon-stroke" />
      <span className={cn(name.length > FITTING_LENGTH && "truncate")}>{name}</span>
    </AppLink>
  );
}
