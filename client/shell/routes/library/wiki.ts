/*
 * Serves the wiki inside the signed-in layout. The braces make the key optional, so `/wiki` and
 * `/wiki/abc` both end on this page.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateWikiSearch } from "@/client/shell/routes/search/validate-wiki-search";

export const wikiRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/wiki/{-$wikiKey}",
  validateSearch: validateWikiSearch,
  component: lazyPage(() => import("@/client/library/wiki/landing/wiki-page"), "WikiPage"),
});
