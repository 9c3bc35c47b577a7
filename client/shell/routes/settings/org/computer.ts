import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgComputerRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/computer",
  staticData: { placeholder: "Computer" },
  component: PlaceholderPage,
});
