import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const meetingsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/meetings/",
  staticData: { placeholder: "Meetings" },
  component: PlaceholderPage,
});
