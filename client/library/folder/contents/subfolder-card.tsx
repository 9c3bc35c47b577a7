import type { Folder } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Card } from "@/client/kit/basics/card";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { joinDragTargets } from "@/client/library/drags/use-drag-target";
import { startFolderDrag } from "@/client/library/folders/model/folder-drag";
import { useFolderDropTarget } from "@/client/library/folders/model/use-folder-drop-target";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { useCanvasDropTarget } from "@/client/library/table/use-canvas-drop-target";

/** Leads to a folder inside another. It takes folders and canvases, and can be dragged into other folders itself. */
export function SubfolderCard({ folder }: { readonly folder: Folder }) {
  const { isDragOver, dragHandlers } = joinDragTargets(
    useFolderDropTarget(folder),
    useCanvasDropTarget(folder),
  );
  const name = folder.name || "Untitled folder";
  return (
    <Card
      render={
        <AppLink
          unstyled
          to="/folders/$folderId"
          params={{ folderId: folder.id }}
          data-tab-title={name}
          analyticsId={`subfolder-${folder.id}`}
          analyticsCategory="folder-subfolders"
        />
      }
      draggable
      onDragStart={(event) => startFolderDrag(event, folder)}
      {...dragHandlers}
      className={cn("flex-row items-center gap-2 py-2", isDragOver && "ring-2 ring-primary")}
    >
      <FolderIcon icon={folder.icon} iconUrl={folder.icon_url} className="text-icon-stroke" />
      <TruncatedText className="max-w-[30ch] font-medium">{name}</TruncatedText>
      <Icon name="IconChevronRight" className="ml-auto shrink-0 text-icon-stroke" />
    </Card>
  );
}
