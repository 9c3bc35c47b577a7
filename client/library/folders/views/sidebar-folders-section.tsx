/*
 * Loads all folders, builds a tree from the flat list and shows it in a sidebar section whose
 * title links to the folders page. The whole section is also the drop target for the top level,
 * and is ringed while a drag is over it. What stands below the title follows the query: skeleton
 * rows while it is pending, a retry after a failure without data, a create button for an empty
 * list, or else the tree.
 */
import { useQuery } from "@tanstack/react-query";
import { useLocation } from "@tanstack/react-router";
import { buildFolderTree } from "@/client/core/queries/folder-tree";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { AppLink } from "@/client/kit/basics/app-link";
import { cn } from "@/client/kit/cn";
import { SidebarMenuButton, SidebarMenuSkeleton } from "@/client/kit/sidebar/sidebar-menu";
import { SidebarSection } from "@/client/kit/sidebar/sidebar-section";
import { SidebarSectionError } from "@/client/kit/sidebar/sidebar-section-error";
import { SidebarMenuSubItem } from "@/client/kit/sidebar/sidebar-sub-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { CreateFolderButton } from "@/client/library/folders/dialogs/create-folder-button";
import { useTopLevelFolderDropTarget } from "@/client/library/folders/model/use-folder-drop-target";
import { FolderTree } from "./folder-tree";

/** The user's folders as a tree. A folder dropped beside the others leaves the one that it lay in. */
export function SidebarFoldersSection() {
  const folders = useQuery(allFoldersQueryOptions);
  // Missing data gives an empty tree too, so emptiness alone doesn't prove that there are no
  // folders. The create button in the list therefore checks for data as well.
  const tree = buildFolderTree(folders.data?.data ?? []);
  const { isDragOver, dragHandlers } = useTopLevelFolderDropTarget();
  // Matches /folders and /folders/ but not /folders/abc, so the title isn't marked as active while
  // a single folder is open.
  const isOnFoldersPage = useLocation({ select: ({ pathname }) => /^\/folders\/?$/.test(pathname) });

  // A failed refetch leaves the tree in place, because the error needs data to be absent. Once
  // there are folders, the create button moves from the list to the section's action. The title
  // link isn't draggable, so it can't start a drag of its own over this drop target.
  return (
    <div
      {...dragHandlers}
      className={cn(
        folders.isPending && "animate-appear-late",
        isDragOver && "rounded-md ring-2 ring-main-500 ring-inset",
      )}
    >
      <SidebarSection
        icon="IconFolder2"
        label="Folders"
        storageKey="folders-section-collapsed"
        title={() => (
          <Tooltip side="right" content="View all folders">
            <SidebarMenuButton
              action="start"
              isActive={isOnFoldersPage}
              className="font-medium text-muted-foreground text-xs"
              render={
                <AppLink
                  unstyled
                  to="/folders"
                  draggable={false}
                  analyticsId="sidebar-all-folders"
                  analyticsCategory="sidebar-folders"
                />
              }
            >
              <span>Folders</span>
            </SidebarMenuButton>
          </Tooltip>
        )}
        action={tree.length > 0 && <CreateFolderButton />}
      >
        {folders.isPending && [1, 2, 3].map((row) => <SidebarMenuSkeleton key={row} showIcon />)}
        {folders.isError && !folders.data && (
          <SidebarMenuSubItem>
            <SidebarSectionError
              message="Couldn't load folders"
              retryLabel="Retry loading folders"
              analyticsId="retry-sidebar-folders"
              analyticsCategory="sidebar-folders"
              onRetry={() => folders.refetch()}
            />
          </SidebarMenuSubItem>
        )}
        {folders.data && tree.length === 0 && <CreateFolderButton variant="menu" />}
        {tree.length > 0 && <FolderTree folders={tree} />}
      </SidebarSection>
    </div>
  );
}
