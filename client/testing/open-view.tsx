import { QueryClientProvider } from "@tanstack/react-query";
import {
  createMemoryHistory,
  createRootRoute,
  createRoute,
  createRouter,
  type HistoryState,
  RouterProvider,
} from "@tanstack/react-router";
import { getDefaultStore } from "jotai";
import { createContext, type ReactNode, use } from "react";
import { onTestFinished, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { CurrentUser } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { featuresConfigAtom, RESET_FEATURES } from "@/client/core/features/features-store";
import { sessionAtom } from "@/client/core/session/session";
import { Toaster } from "@/client/kit/feedback/toaster";
import { AlertHost } from "@/client/kit/overlays/alert-host";
import { DialogHost } from "@/client/kit/overlays/global-dialog";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";

export const ana: CurrentUser = {
  id: "ana",
  full_name: "Ana Ruiz",
  email: "ana@northwind.example",
  role: "admin",
  organization_id: "org_1",
};

/** What a route of a path is given. */
export type PageOptions = Omit<Parameters<typeof createRoute>[0], "getParentRoute" | "id" | "path">;

interface OpenViewOptions {
  /** Where the window stands: "/" unless told otherwise. */
  readonly address?: string;
  /** What the page that leads there hands over. */
  readonly state?: HistoryState;
  /** Pages that the view's `Outlet` shows, by path. Without them the view is what every address shows. */
  readonly pages?: Readonly<Record<string, PageOptions>>;
  /** Who is signed in: Ana, with these differences. Without it and `features` the test cares for the session itself. */
  readonly user?: Partial<CurrentUser>;
  /** What is switched on for the signed-in person. */
  readonly features?: Readonly<Record<string, boolean>>;
}

const CurrentView = createContext<ReactNode>(null);

/**
 * Draws a view as a window does, at an address: with the window's router, query cache, toasts, alerts and dialogs. When
 * the test is over the page is as clean as before it.
 */
export async function openView(view: ReactNode, options: OpenViewOptions = {}) {
  const { address = "/", state, user, features } = options;
  if (user || features) signIn({ ...ana, ...user }, features);

  const router = createRouter({
    routeTree: routeTree(options.pages ?? { $: {} }),
    history: createMemoryHistory({ initialEntries: [address] }),
    scrollRestoration: true,
  });
  if (state) router.history.replace(address, state);
  const windowWith = (view: ReactNode) => (
    <QueryClientProvider client={appQueryClient}>
      <TooltipProvider delay={0}>
        <CurrentView value={view}>
          <RouterProvider router={router as never} InnerWrap={WindowHosts} />
        </CurrentView>
      </TooltipProvider>
    </QueryClientProvider>
  );
  const screen = await render(windowWith(view));
  onTestFinished(async () => {
    await screen.unmount();
    cleanPage();
  });
  return {
    ...screen,
    router,
    /** Where the window stands now, with search and hash. */
    address: () => router.state.location.href,
    rerender: (view: ReactNode) => screen.rerender(windowWith(view)),
  };
}

function WindowHosts({ children }: { readonly children: ReactNode }) {
  return (
    <>
      <Toaster />
      <AlertHost />
      <DialogHost />
      {children}
    </>
  );
}

function routeTree(pages: Readonly<Record<string, PageOptions>>) {
  const root = createRootRoute({ component: () => use(CurrentView) });
  const routes = Object.entries(pages).map(([path, page]) =>
    // The types of a route follow from its own path, which isn't known here.
    createRoute({ ...page, path, getParentRoute: () => root } as never),
  );
  return root.addChildren(routes);
}

function signIn(user: CurrentUser, features: OpenViewOptions["features"] = {}): void {
  const store = getDefaultStore();
  store.set(sessionAtom, { ...store.get(sessionAtom), user, isLoading: false });
  const snapshot = { ...RESET_FEATURES.snapshot, features };
  store.set(featuresConfigAtom, { snapshot, userId: user.id, verified: true });
}

const signedOut = getDefaultStore().get(sessionAtom);

function cleanPage(): void {
  vi.useRealTimers();
  vi.restoreAllMocks();
  appQueryClient.clear();
  localStorage.clear();
  sessionStorage.clear();
  // The next view may be drawn before the browser has noticed that there is nothing left to scroll.
  window.scrollTo({ top: 0, behavior: "instant" });
  getDefaultStore().set(sessionAtom, signedOut);
  getDefaultStore().set(featuresConfigAtom, RESET_FEATURES);
}
