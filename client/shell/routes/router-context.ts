import type { QueryClient } from "@tanstack/react-query";
import type { CurrentUser } from "@/api/types";

/** What loaders, guards and static data of every route are handed. */
export interface RouterContext {
  readonly queryClient: QueryClient;
  readonly user: CurrentUser | null;
  /** The feature flags by handle; a missing one is off. */
  readonly features: Readonly<Record<string, boolean>>;
}

/** Decided once for a route, or anew from its context. */
export type ChromeChoice = boolean | ((context: RouterContext) => boolean);

declare module "@tanstack/react-router" {
  interface StaticDataRouteOption {
    /** The frame's parts are there unless the deepest route hides them. */
    readonly shouldHideSidebar?: ChromeChoice;
    readonly shouldHideTopbar?: ChromeChoice;
    /** What the page will be, for as long as `PlaceholderPage` stands in its place. */
    readonly placeholder?: string;
  }
}
