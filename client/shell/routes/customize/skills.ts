import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { validateSkillsSearch } from "@/client/shell/routes/search/validate-skills-search";

export const customizeSkillsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/skills/",
  validateSearch: validateSkillsSearch,
  staticData: {
    placeholder: "Skills",
    customizeGate: { section: "skills", place: "customize" },
  },
  component: PlaceholderPage,
});
