import { createRoute } from "@tanstack/react-router";
import { loadHomePage, prepareHome } from "@/client/home/prepare-home";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked, type RawSearch } from "@/client/shell/routes/search/search-rules";
import { filledText } from "@/shared/plain-values";

export const homeRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/home/",
  validateSearch: ({ prompt }: RawSearch) => checked({ prompt: filledText(prompt) }),
  loader: ({ context: { queryClient, features } }) => prepareHome(queryClient, features),
  component: lazyPage(loadHomePage, "HomePage"),
});
