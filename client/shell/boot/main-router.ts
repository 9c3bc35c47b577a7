import { createBrowserHistory, createHashHistory, createRouter } from "@tanstack/react-router";
import { appQueryClient } from "@/client/core/api/queries";
import { isDesktopApp } from "@/client/core/device/device";
import { routeTree } from "@/client/shell/routes/route-tree";
import { FullPageLoader } from "@/client/shell/session/full-page-loader";
import { resolveRouterBasepath } from "./router-basepath";
import { NotFoundScreen } from "./screens/not-found-screen";
import { UnexpectedErrorScreen } from "./screens/unexpected-error-screen";

/** A page that comes sooner needs no loading view. */
const PENDING_AFTER_MS = 300;

export const mainRouter = createRouter({
  routeTree,
  context: { queryClient: appQueryClient, user: null, features: {} },
  // The host serves one page to every window; what a window shows stands behind its hash.
  history: isDesktopApp() ? createHashHistory() : createBrowserHistory(),
  basepath: resolveRouterBasepath(),
  scrollRestoration: true,
  // A link that is pointed at or reached by keyboard loads its page ahead.
  defaultPreload: "intent",
  defaultPendingMs: PENDING_AFTER_MS,
  defaultPendingComponent: FullPageLoader,
  defaultNotFoundComponent: NotFoundScreen,
  defaultErrorComponent: UnexpectedErrorScreen,
});

declare module "@tanstack/react-router" {
  interface Register {
    router: typeof mainRouter;
  }
}
