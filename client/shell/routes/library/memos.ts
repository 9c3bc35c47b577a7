/*
 * Leads `/memos` to the list of canvases, keeping the search and replacing the history entry.
 */
import { createRoute, redirect } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";

export const memosRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/memos",
  beforeLoad: () => {
    throw redirect({ to: "/canvases", search: true, replace: true });
  },
});
