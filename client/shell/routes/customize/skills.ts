/*
 * Serves the skills inside the signed-in layout, with a validated search and code that loads on
 * demand. The static data tells the customize gate which section and place this is.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateSkillsSearch } from "@/client/shell/routes/search/validate-skills-search";

export const customizeSkillsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/skills/",
  validateSearch: validateSkillsSearch,
  staticData: {
    customizeGate: { section: "skills", place: "customize" },
  },
  component: lazyPage(() => import("@/client/skills/page/skills-place"), "SkillsPlace"),
});
