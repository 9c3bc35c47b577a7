import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const skillsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/skills/",
  staticData: { placeholder: "Skills" },
  component: PlaceholderPage,
});
