import { type ReactNode, useState } from "react";
import type { Folder } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { useFolderDialog } from "@/client/library/folders/dialogs/folder-dialog-host";
import {
  DeleteFolderMenuItem,
  MoveFolderMenuItem,
} from "@/client/library/folders/menu/folder-item-menu-items";
import { useFolderShareSummary } from "@/client/library/folders/sharing/use-folder-share-summary";
import { StaffMenuSection } from "@/client/library/item-menu/staff-menu-section";
import { FolderBreadcrumbs } from "./folder-breadcrumbs";

const ANALYTICS_CATEGORY = "folder-topbar";

interface FolderTopBarProps {
  readonly folder: Folder;
  /** Stands before what editors can do. */
  readonly startContent?: ReactNode;
}

/** Where the folder lies, and what can be made in it or done with it. */
export function FolderTopBar({ folder, startContent }: FolderTopBarProps) {
  const { canEdit } = useFolderShareSummary(folder);
  const showDialog = useFolderDialog();
  return (
    <PageHeader analyticsCategory={ANALYTICS_CATEGORY}>
      <FolderBreadcrumbs folder={folder} />
      <div className="flex shrink-0 items-center gap-1.5">
        {startContent}
        {canEdit && (
          <>
            <Button
              variant="secondary"
              size="xs"
              analyticsId="folder-topbar-new-folder"
              analyticsCategory={ANALYTICS_CATEGORY}
              onClick={() => showDialog({ kind: "createSubfolder", folder })}
            >
              New folder
            </Button>
            <NewCanvasButton folderId={folder.id} />
            <FolderMenu folder={folder} />
          </>
        )}
      </div>
    </PageHeader>
  );
}

function NewCanvasButton({ folderId }: { readonly folderId: string }) {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const [isCreating, setIsCreating] = useState(false);
  const create = () => {
    setIsCreating(true);
    // The user has been told of a failure.
    createCanvasAndNavigate({ folderId, focusChatInput: true }).catch(() => setIsCreating(false));
  };
  return (
    <Button
      size="xs"
      disabled={isCreating}
      analyticsId="folder-topbar-new-canvas"
      analyticsCategory={ANALYTICS_CATEGORY}
      onClick={create}
    >
      <Icon name="IconPlusSmall" />
      New canvas
    </Button>
  );
}

function FolderMenu({ folder }: { readonly folder: Folder }) {
  const showDialog = useFolderDialog();
  const { isOwner } = useFolderShareSummary(folder);
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        variant="ghost"
        size="iconXs"
        aria-label="More actions"
        analyticsId="folder-topbar-menu"
        analyticsCategory={ANALYTICS_CATEGORY}
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <MoveFolderMenuItem type="dropdown" onSelect={() => showDialog({ kind: "move", folder })} />
        {isOwner && (
          <DeleteFolderMenuItem type="dropdown" onSelect={() => showDialog({ kind: "delete", folder })} />
        )}
        <StaffMenuSection
          recordId={folder.id}
          type="dropdown"
          analyticsId="folder-dashboard-link"
          analyticsCategory="folder-item-dropdown"
        />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
