import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgBotsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/bots",
  staticData: { placeholder: "Bots" },
  component: PlaceholderPage,
});
