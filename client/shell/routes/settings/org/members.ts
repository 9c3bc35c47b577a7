import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgMembersRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/members",
  staticData: { placeholder: "Members" },
  component: PlaceholderPage,
});
