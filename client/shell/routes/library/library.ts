/*
 * Serves the library at `/library/` inside the signed-in layout; the search is validated before
 * the page sees it, and the code loads on demand.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateLibrarySearch } from "@/client/shell/routes/search/validate-library-search";

export const libraryRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/library/",
  validateSearch: validateLibrarySearch,
  component: lazyPage(() => import("@/client/library/library-page/library-page"), "LibraryPage"),
});
