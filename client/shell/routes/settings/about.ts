import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const aboutRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/about/",
  staticData: { placeholder: "About" },
  component: PlaceholderPage,
});
