/*
 * Serves the home page, taking a prompt from the search and preparing data in the loader. On entry
 * it also starts holding what is typed for the composer.
 */
import { createRoute } from "@tanstack/react-router";
import { typeAhead } from "@/client/core/ui/type-ahead";
import { loadHomePage, prepareHome } from "@/client/home/prepare-home";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked, type RawSearch } from "@/client/shell/routes/search/search-rules";
import { filledText } from "@/shared/plain-values";

export const homeRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/home/",
  validateSearch: ({ prompt }: RawSearch) => checked({ prompt: filledText(prompt) }),
  beforeLoad: ({ cause, preload, abortController }) => {
    // A preload goes nowhere yet, and a change of search on the same page has another cause;
    // neither may capture typing.
    if (cause === "enter" && !preload) keepForComposer(abortController.signal);
  },
  loader: ({ context: { queryClient, features } }) => prepareHome(queryClient, features),
  component: lazyPage(loadHomePage, "HomePage"),
});

/** What is typed while the page is on its way stands in its composer. Whoever goes elsewhere meanwhile writes there. */
function keepForComposer(isLeft: AbortSignal): void {
  const typing = typeAhead();
  typing.handOver();
  typing.endSoon();
  // The router aborts this signal when the route is unloaded. `end` is passed unbound, so it can't
  // rely on `this`.
  isLeft.addEventListener("abort", typing.end);
}
