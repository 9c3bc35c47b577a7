/*
 * Reads the folder id from the route and lays out that folder's page: top bar, header, filters,
 * one of two lists, chat composer and sidebar. The folder query feeds the top bar, the sidebar,
 * the page title and the edit right, while the header, the lists and the composer start from the
 * id alone. The tab in the address decides which list is mounted. Where useIsMobile holds, the
 * sidebar gives way to buttons in the top bar.
 */
import { useQuery } from "@tanstack/react-query";
import { useParams } from "@tanstack/react-router";
import { useRef } from "react";
import { isOutOfReach } from "@/client/core/api/api-error";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { useIsMobile } from "@/client/core/ui/use-is-mobile";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { ResizableSidebar } from "@/client/kit/panels/resizable-sidebar";
import { useFolderShareSummary } from "@/client/library/folders/sharing/use-folder-share-summary";
import { FolderChatComposer } from "./chat/folder-chat-composer";
import { FolderCanvasesTab } from "./contents/folder-canvases-tab";
import { FolderMeetingsTab } from "./contents/folder-meetings-tab";
import { FolderFilterBar } from "./filters/folder-filter-bar";
import { FolderOutOfReach } from "./folder-out-of-reach";
import { FolderHeader } from "./header/folder-header";
import { FolderDrawerButtons } from "./side/folder-drawer-buttons";
import { FolderSidebar } from "./side/folder-sidebar";
import { FolderTopBar } from "./top-bar/folder-top-bar";
import { useFolderSearch } from "./use-folder-search";

/** A folder with all that lies in it, who gets in and what belongs to it. */
export function FolderPage() {
  // Loose reading takes the params of whatever route is matched, so by its type the id may be
  // missing and gets a default.
  const { folderId = "" } = useParams({ strict: false });
  // What was typed into the fields of one folder has no business in the next.
  return <FolderView key={folderId} folderId={folderId} />;
}

function FolderView({ folderId }: { readonly folderId: string }) {
  // The inner column scrolls, not the window, so both tabs get this element as their scroll root.
  const scroller = useRef<HTMLDivElement>(null);
  const isMobile = useIsMobile();
  const { tab } = useFolderSearch().search;
  const { data, error } = useQuery(folderQueryOptions(folderId));
  const folder = data?.data;
  const { canEdit } = useFolderShareSummary(folder);
  // A folder with an empty name is titled "Untitled folder"; until the folder is there the hook
  // gets undefined.
  usePageTitle(folder && (folder.name || "Untitled folder"));
  // Has to stay below the hooks, since React needs the same hooks in each render. Other errors
  // fall through: the page stays, without top bar and sidebar if no folder was loaded.
  if (isOutOfReach(error)) return <FolderOutOfReach error={error} />;
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      {folder && (
        <FolderTopBar
          folder={folder}
          startContent={isMobile ? <FolderDrawerButtons folder={folder} /> : undefined}
        />
      )}
      <div className="flex min-h-0 flex-1">
        <div ref={scroller} className="@container flex min-w-0 flex-1 flex-col overflow-y-auto">
          <FolderHeader folderId={folderId} />
          <FolderFilterBar />
          <div className="flex flex-1 flex-col px-4.5 pt-4 pb-10">
            {tab === "meetings" ? (
              <FolderMeetingsTab folderId={folderId} scrollRootRef={scroller} />
            ) : (
              <FolderCanvasesTab folderId={folderId} canEdit={canEdit} scrollRootRef={scroller} />
            )}
          </div>
          <FolderChatComposer folderId={folderId} />
        </div>
        {folder && !isMobile && (
          <ResizableSidebar
            side="left"
            storageKey="folder-sidebar-width"
            defaultWidth={320}
            resizeHandleVariant="gradient"
            className="grow-0"
          >
            <FolderSidebar folder={folder} />
          </ResizableSidebar>
        )}
      </div>
    </div>
  );
}
