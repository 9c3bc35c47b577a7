import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const customizeSkillsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/skills/",
  staticData: { placeholder: "Skills" },
  component: PlaceholderPage,
});
