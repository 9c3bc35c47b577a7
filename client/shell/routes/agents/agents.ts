import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked, isOn, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const agentsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/",
  validateSearch: ({ create }: RawSearch) => checked({ create: isOn(create) }),
  component: lazyPage(() => import("@/client/agents/agents-page"), "AgentsPage"),
});
