/*
 * Serves the list of folders inside the signed-in layout. Its search is read by a function of the
 * list view, not by the routes' own search rules.
 */
import { createRoute } from "@tanstack/react-router";
import { readFoldersSearch } from "@/client/library/folders/views/folder-list-view";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const foldersRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/folders/",
  validateSearch: readFoldersSearch,
  component: lazyPage(() => import("@/client/library/folders/views/folders-page"), "FoldersPage"),
});
