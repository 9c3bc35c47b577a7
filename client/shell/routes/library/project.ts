/*
 * Leads `/projects/…` to the folder of the same id, renaming the parameter and leaving the search
 * behind.
 */
import { createRoute, redirect } from "@tanstack/react-router";
import { rootRoute } from "@/client/shell/routes/layouts/root";

export const projectRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/projects/$projectId",
  beforeLoad: ({ params }) => {
    throw redirect({ to: "/folders/$folderId", params: { folderId: params.projectId }, replace: true });
  },
});
