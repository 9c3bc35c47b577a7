/*
 * Serves the meetings page at `/meetings/` inside the signed-in layout, with its search validated
 * by rules of its own and its code loaded on demand.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateMeetingsSearch } from "@/client/shell/routes/search/validate-meetings-search";

export const meetingsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/meetings/",
  validateSearch: validateMeetingsSearch,
  component: lazyPage(() => import("@/client/meetings/page/meetings-page"), "MeetingsPage"),
});
