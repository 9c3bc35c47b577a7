/*
 * Registers the viewer for a built-in skill, which the $skillDir segment of the path identifies.
 * Its search has a separate validator from that of the skills list.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateBuiltinSkillSearch } from "@/client/shell/routes/search/validate-builtin-skill-search";

export const builtinSkillRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/skills/builtin/$skillDir",
  validateSearch: validateBuiltinSkillSearch,
  component: lazyPage(
    () => import("@/client/skills/catalogue/viewer/builtin-skill-viewer"),
    "BuiltinSkillViewer",
  ),
});
