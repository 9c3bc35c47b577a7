import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const libraryRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/library/",
  staticData: { placeholder: "Library" },
  component: PlaceholderPage,
});
