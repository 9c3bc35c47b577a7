/*
 * Draws the header of a folder's page: the breadcrumbs, whatever the page puts in front, and the
 * controls for editors. Creating, moving and deleting go through the shared folder dialog, which
 * is told a kind and the folder. Synthesis is handled here instead: `FolderMenu` holds the state
 * of its settings dialog and starts a run directly. Rights come in two steps, with the menu as a
 * whole for editors and deletion for owners.
 */
import { type ReactNode, useState } from "react";
import type { Folder } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { Button } from "@/client/kit/buttons/button";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { NewCanvasButton } from "@/client/library/creation/new-canvas-button";
import { ManageSynthesisDialog } from "@/client/library/folder/synthesis/manage-synthesis-dialog";
import { useSynthesizeFolder } from "@/client/library/folder/synthesis/use-synthesize-folder";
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
  // Decides on the new-folder button, the new-canvas button and the menu together. `startContent`
  // stands outside the condition, so readers who can't edit still get it.
  const { canEdit } = useFolderShareSummary(folder);
  const showDialog = useFolderDialog();
  return (
    // In a narrow window what can be done stands below the way.
    <PageHeader analyticsCategory={ANALYTICS_CATEGORY} className="flex-wrap">
      <FolderBreadcrumbs folder={folder} />
      <div className="flex min-w-0 flex-wrap items-center gap-1.5 max-md:gap-1 max-md:*:px-1">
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
            <NewCanvasButton
              folderId={folder.id}
              analyticsId="folder-topbar-new-canvas"
              analyticsCategory={ANALYTICS_CATEGORY}
            />
            <FolderMenu folder={folder} />
          </>
        )}
      </div>
    </PageHeader>
  );
}

/**
 * A component of its own, so the hooks for synthesis and features run only where the menu is
 * drawn, which is for editors.
 */
function FolderMenu({ folder }: { readonly folder: Folder }) {
  const showDialog = useFolderDialog();
  // Being able to edit brings the menu but not deletion: an editor who isn't the owner sees the
  // entry for moving and no entry for deleting.
  const { isOwner } = useFolderShareSummary(folder);
  // The flag takes away both synthesis entries along with the separator below them, so the menu
  // doesn't begin with a line. The settings dialog stays in the tree, but nothing else here opens
  // it.
  const { features } = useFeaturesConfig();
  // Kept outside the menu's content, and the dialog is drawn beside the menu rather than in it.
  // Picking an entry closes the menu, and a dialog inside would depend on content that is going
  // away.
  const [isManagingSynthesis, setIsManagingSynthesis] = useState(false);
  // While a request runs, `isPending` disables the entry, so a second pick doesn't start another
  // synthesis. `synthesize` takes no arguments and can be handed to `onSelect` as it is; whatever
  // the menu passes along is ignored. The page changes only once the service has answered with a
  // canvas.
  const { synthesize, isPending } = useSynthesizeFolder(folder.id);
  return (
    <>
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
          {features.deep_wiki_folder_synthesis && (
            <>
              <DropdownMenuItem
                analyticsId="manage-synthesis"
                analyticsCategory={ANALYTICS_CATEGORY}
                onSelect={() => setIsManagingSynthesis(true)}
              >
                <Icon name="IconSliders" />
                Manage synthesis...
              </DropdownMenuItem>
              <DropdownMenuItem
                disabled={isPending}
                analyticsId="synthesize-folder"
                analyticsCategory={ANALYTICS_CATEGORY}
                onSelect={synthesize}
              >
                <Icon name="IconSparkle" />
                Synthesize now
              </DropdownMenuItem>
              <DropdownMenuSeparator />
            </>
          )}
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
      <ManageSynthesisDialog
        folder={folder}
        open={isManagingSynthesis}
        onOpenChange={setIsManagingSynthesis}
      />
    </>
  );
}
