/*
 * Starts a small window around a single page: it sets up crash reports, theme and sign-in, then
 * draws the page inside a router of its own. The router keeps its address in memory and knows only
 * "/". The same history object goes to the router and to the navigation listener, which sees each
 * link that is followed, hands it on and puts the address back to "/".
 */
import { QueryClientProvider } from "@tanstack/react-query";
import {
  createMemoryHistory,
  createRootRoute,
  createRoute,
  createRouter,
  Outlet,
  type RouterHistory,
  RouterProvider,
} from "@tanstack/react-router";
import { type ComponentType, StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { appQueryClient } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { reportUncaughtErrors } from "@/client/core/crash-reports/crash-reports";
import { FeaturesConfigLoader } from "@/client/core/features/features-config-loader";
import { bootAuth } from "@/client/core/session/boot-auth";
import { SessionLoader } from "@/client/core/session/session-loader";
import { initTheme } from "@/client/core/theme/theme";
import { leaveKeysToInputMethod } from "@/client/core/ui/leave-keys-to-input-method";
import { WindowErrorBoundary } from "@/client/kit/feedback/window-error-boundary";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";
import { renderErrorHandlers } from "@/client/shell/boot/render-errors";
import { SecondaryWindowThemeSync } from "@/client/shell/boot/theme/secondary-window-theme-sync";
import { SecondaryWindowNavigationListener } from "./secondary-window-navigation-listener";

interface SecondaryWindow {
  readonly windowType: "notification" | "transcription" | "global-ask";
  readonly Page: ComponentType;
}

/** Starts the page of a window beside the main one: one view, which never leaves its address. */
export async function bootSecondaryWindow(container: HTMLElement, window: SecondaryWindow): Promise<void> {
  reportUncaughtErrors();
  initTheme();
  leaveKeysToInputMethod();
  // The handlers given here report what fails while drawing, also the errors that the boundary
  // inside the frame catches.
  const root = createRoot(container, renderErrorHandlers);
  // Drawing waits for the sign-in setup, but a failure there is only logged: the window still gets
  // its page.
  await bootAuth().catch((error) => appBridge.logger.warn("Boot-time auth setup failed", { error }));

  const history = createMemoryHistory({ initialEntries: ["/"] });
  // The frame is the route's component and not a wrapper around the router, so that links in the
  // page find a router to work with.
  const router = createOnePageRouter(history, () => <SecondaryWindowFrame {...window} history={history} />);
  root.render(
    <StrictMode>
      <QueryClientProvider client={appQueryClient}>
        <TooltipProvider>
          <RouterProvider router={router as never} />
        </TooltipProvider>
      </QueryClientProvider>
    </StrictMode>,
  );
}

function createOnePageRouter(history: RouterHistory, component: () => React.JSX.Element) {
  // Any other address has no route, so for the moment before the listener returns to "/" nothing
  // is drawn in place of a not-found page.
  const nothing = () => null;
  const rootRoute = createRootRoute({ component: Outlet });
  const pageRoute = createRoute({ getParentRoute: () => rootRoute, path: "/", component });
  return createRouter({
    routeTree: rootRoute.addChildren([pageRoute]),
    history,
    defaultErrorComponent: nothing,
    defaultNotFoundComponent: nothing,
  });
}

/**
 * The loaders and listeners stand beside the page within one boundary.
 */
function SecondaryWindowFrame({ windowType, Page, history }: SecondaryWindow & { history: RouterHistory }) {
  return (
    <WindowErrorBoundary windowType={windowType}>
      <SessionLoader isMainWindow={false} />
      <FeaturesConfigLoader />
      {/* Notifications keep the theme that they appeared in. */}
      {windowType !== "notification" && <SecondaryWindowThemeSync />}
      <SecondaryWindowNavigationListener history={history} windowType={windowType} />
      <Page />
    </WindowErrorBoundary>
  );
}
