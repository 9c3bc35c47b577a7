/*
 * Shows a button that opens the folder's share dialog, with a tooltip that sums up the current
 * access. Both rest on the same folder: the share summary picks the text, and the dialog host
 * takes the folder itself.
 */
import type { Folder } from "@/api/types";
import { useOrganizationName } from "@/client/core/session/use-organization-name";
import { Button } from "@/client/kit/buttons/button";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useFolderDialog } from "@/client/library/folders/dialogs/folder-dialog-host";
import { useFolderShareSummary } from "./use-folder-share-summary";

/** Leads from a folder's page to who has access, and tells it before. */
export function FolderShareButton({ folder }: { readonly folder: Folder }) {
  const showDialog = useFolderDialog();
  const { isSharedWithOrg, isShared } = useFolderShareSummary(folder);
  // Only shown when the organisation as a whole has no access, since that is the widest case and
  // is checked first in the tooltip.
  const someHaveAccess = isShared ? "Shared with specific people" : "Only you have access";
  const organization = useOrganizationName();
  return (
    <Tooltip content={isSharedWithOrg ? `Everyone in ${organization} has access` : someHaveAccess}>
      <Button
        variant="ghost"
        size="xs"
        analyticsId="share-folder"
        analyticsCategory="folder-header"
        onClick={() => showDialog({ kind: "share", folder })}
      >
        Manage
      </Button>
    </Tooltip>
  );
}
