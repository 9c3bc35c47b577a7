import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const personRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/users/$userId",
  staticData: { placeholder: "Profile" },
  component: PlaceholderPage,
});
