import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked, filledText, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const homeRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/home/",
  validateSearch: ({ prompt }: RawSearch) => checked({ prompt: filledText(prompt) }),
  component: lazyPage(() => import("@/client/home/home-page"), "HomePage"),
});
