/*
 * Tells the reader that a folder is closed to them. Meanwhile it queries the folder named in the
 * address, and a success makes useEnterOnceAllowed load the route again.
 */
import { useQuery } from "@tanstack/react-query";
import { useParams } from "@tanstack/react-router";
import { entityLabels } from "@/client/core/format/nouns";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { Notice } from "@/client/shell/session/notice";
import { HomeLink } from "./home-link";
import { OtherAccounts } from "./other-accounts";
import { useEnterOnceAllowed } from "./use-enter-once-allowed";

const ANALYTICS_CATEGORY = "folder-access-denied";

export function FolderAccessDeniedScreen() {
  // The screen isn't bound to one route, so the param is read loosely and may be undefined.
  const folderId = useParams({ strict: false, select: (params) => params.folderId });
  // Without a folderId the query stays disabled and doesn't fetch on its own.
  const { isSuccess } = useQuery({
    ...folderQueryOptions(folderId ?? ""),
    enabled: folderId !== undefined,
  });
  useEnterOnceAllowed(isSuccess);
  return (
    <Notice
      icon="IconLock"
      title={`You don't have access to this ${entityLabels.folder}`}
      message={`Ask the ${entityLabels.folder} owner to share it with you.`}
    >
      <HomeLink analyticsId="folder-access-denied-go-home" analyticsCategory={ANALYTICS_CATEGORY} />
      <OtherAccounts analyticsCategory={ANALYTICS_CATEGORY} />
    </Notice>
  );
}
