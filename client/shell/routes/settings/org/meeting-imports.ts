/*
 * Registers the meeting imports page and serves as parent to meetingImportRoute, whose relative
 * path is appended to the one given here.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const meetingImportsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/meeting-imports",
  component: lazyPage(() => import("@/client/meetings/imports/meeting-imports-page"), "MeetingImportsPage"),
});
