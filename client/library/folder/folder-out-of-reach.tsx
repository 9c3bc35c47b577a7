import { useRouter } from "@tanstack/react-router";
import { canvasNotFound, folderAccessDenied } from "@/client/core/api/access-error";
import { isForbiddenError } from "@/client/core/api/api-error";
import { entityLabels } from "@/client/core/format/nouns";

/** The window's own screen in place of a folder that was deleted or closed to the person while they looked at it. */
export function FolderOutOfReach({ error }: { readonly error: unknown }) {
  const Screen = useRouter().options.defaultNotFoundComponent;
  const data = isForbiddenError(error) ? folderAccessDenied() : canvasNotFound(entityLabels.folder);
  return Screen && <Screen data={data} isNotFound routeId="/_authenticated-route/folders/$folderId" />;
}
