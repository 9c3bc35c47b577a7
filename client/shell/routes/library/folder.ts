/*
 * Makes sure that a folder is in the query cache before its page shows. A forbidden or missing
 * folder is turned into a not-found error, each with data of its own.
 */
import { createRoute, notFound } from "@tanstack/react-router";
import { canvasNotFound, folderAccessDenied } from "@/client/core/api/access-error";
import { isForbiddenError, isNotFoundError } from "@/client/core/api/api-error";
import { entityLabels } from "@/client/core/format/nouns";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateFolderSearch } from "@/client/shell/routes/search/validate-folder-search";
import { barOnItsWay } from "@/client/shell/session/bars-on-their-way";

const routeId = "/_authenticated-route/folders/$folderId";

export const folderRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/folders/$folderId/",
  validateSearch: validateFolderSearch,
  loader: async ({ params: { folderId }, context }) => {
    try {
      // A folder already in the cache is taken from there without waiting. The await has to stay
      // inside the try, or a rejection would get past the catch.
      await context.queryClient.ensureQueryData(folderQueryOptions(folderId));
    } catch (error) {
      if (isForbiddenError(error)) throw notFound({ routeId, data: folderAccessDenied() });
      if (isNotFoundError(error)) throw notFound({ routeId, data: canvasNotFound(entityLabels.folder) });
      // Comes last, so that a lost connection, say, isn't passed off as a missing folder.
      throw error;
    }
  },
  pendingComponent: barOnItsWay,
  component: lazyPage(() => import("@/client/library/folder/folder-page"), "FolderPage"),
});
