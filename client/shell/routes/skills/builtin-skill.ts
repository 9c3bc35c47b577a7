import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const builtinSkillRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/skills/builtin/$skillDir",
  staticData: { placeholder: "Built-in skill" },
  component: PlaceholderPage,
});
