import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const wikiRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/wiki/{-$wikiKey}",
  staticData: { placeholder: "Wiki" },
  component: PlaceholderPage,
});
