import { createBrowserHistory, createHashHistory, createRouter } from "@tanstack/react-router";
import { appQueryClient } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import { storedFeatures } from "@/client/core/features/features-store";
import { routeTree } from "@/client/shell/routes/route-tree";
import { NotFoundScreen } from "@/client/shell/screens/not-found-screen";
import { UnexpectedErrorScreen } from "@/client/shell/screens/unexpected-error-screen";
import { FullPageLoader } from "@/client/shell/session/full-page-loader";
import { resolveRouterBasepath } from "./router-basepath";

/** As long the page before stays while the next one loads. */
const PENDING_AFTER_MS = 300;

export const mainRouter = createRouter({
  routeTree,
  // The first page is loaded before the window's view brings what it knows.
  context: { queryClient: appQueryClient, user: null, features: storedFeatures().snapshot.features },
  // The host serves one page to every window; what a window shows stands behind its hash.
  history: isDesktopApp() ? createHashHistory() : createBrowserHistory(),
  basepath: resolveRouterBasepath(),
  // The pages of tabs keep their places themselves. Looking for those among the elements of all of them takes longer
  // than showing one.
  scrollRestoration: !isDesktopApp(),
  // A link that is pointed at or reached by keyboard loads its page ahead.
  defaultPreload: "intent",
  // At the start there is no page before: the frame is drawn around a loading view, which shows itself when it lasts.
  defaultPendingMs: 0,
  defaultPendingMinMs: 0,
  defaultPendingComponent: FullPageLoader,
  defaultNotFoundComponent: NotFoundScreen,
  defaultErrorComponent: UnexpectedErrorScreen,
});

const unsubscribe = mainRouter.subscribe("onRendered", () => {
  unsubscribe();
  mainRouter.update({ ...mainRouter.options, defaultPendingMs: PENDING_AFTER_MS });
  appBridge.send("app-did-render-route");
});

declare module "@tanstack/react-router" {
  interface Register {
    router: typeof mainRouter;
  }
}
