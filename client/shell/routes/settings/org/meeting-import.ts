/*
 * Registers one provider's import page as a child of meetingImportsRoute, so the full address is
 * /settings/org/meeting-imports/$providerId and changes with the parent's.
 */
import { createRoute } from "@tanstack/react-router";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { meetingImportsRoute } from "./meeting-imports";

export const meetingImportRoute = createRoute({
  getParentRoute: () => meetingImportsRoute,
  path: "$providerId",
  component: lazyPage(
    () => import("@/client/meetings/imports/meeting-import-provider-page"),
    "MeetingImportProviderPage",
  ),
});
