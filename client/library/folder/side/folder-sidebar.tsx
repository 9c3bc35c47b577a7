/*
 * Draws the column beside a folder's page, with access on top and resources below a separator. It
 * keeps no state: the folder comes in from outside and is handed on to both sections, and from
 * there to the components that show people, links and files. What the viewer may do is asked in
 * the sharing section alone.
 */
import type { Folder } from "@/api/types";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { Separator } from "@/client/kit/basics/separator";
import { FolderShareButton } from "@/client/library/folders/sharing/folder-share-button";
import { FolderUserGrantList } from "@/client/library/folders/sharing/folder-user-grant-list";
import { useFolderShareSummary } from "@/client/library/folders/sharing/use-folder-share-summary";
import { GrantRowList } from "@/client/things/sharing/grants/grant-row";
import { FolderResourceList } from "./folder-resource-list";

/** Who gets into a folder, and which links and files belong to it. */
export function FolderSidebar({ folder }: { readonly folder: Folder }) {
  return (
    <div className="flex h-full flex-col gap-5 overflow-y-auto border-border border-l px-4.5 py-3">
      <FolderSharingSection folder={folder} />
      <Separator />
      <FolderResourcesSection folder={folder} />
    </div>
  );
}

function FolderSharingSection({ folder }: { readonly folder: Folder }) {
  // One call gives both the right to edit and the sentence under the heading. Without that right
  // only the share button goes; the summary and the list of people stay for readers too.
  const { canEdit, summary } = useFolderShareSummary(folder);
  return (
    <section aria-label="Sharing">
      <SectionHeader title="Sharing">
        {canEdit && (
          // Its word ends on the margin.
          <span className="-mr-1.5">
            <FolderShareButton folder={folder} />
          </span>
        )}
      </SectionHeader>
      <p className="mb-1 text-secondary-foreground text-sm">{summary}</p>
      <GrantRowList aria-label="People with access">
        <FolderUserGrantList folder={folder} type="sidebar" />
      </GrantRowList>
    </section>
  );
}

function FolderResourcesSection({ folder }: { readonly folder: Folder }) {
  return (
    <section aria-label="Resources">
      <SectionHeader title="Resources" />
      <FolderResourceList folder={folder} />
    </section>
  );
}
