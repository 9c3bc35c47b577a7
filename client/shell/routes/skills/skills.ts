/*
 * Registers the skills address with validateSkillsSearch for its filters and sorting.
 * PlaceholderPage is the component, so the text and the gate particular to skills are given in
 * staticData.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { validateSkillsSearch } from "@/client/shell/routes/search/validate-skills-search";

export const skillsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/skills/",
  validateSearch: validateSkillsSearch,
  staticData: {
    placeholder: "Skills",
    customizeGate: { section: "skills", place: "legacy" },
  },
  component: PlaceholderPage,
});
