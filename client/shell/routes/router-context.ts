import type { QueryClient } from "@tanstack/react-query";
import type { CurrentUser } from "@/api/types";
import type { CustomizePlace, CustomizeSection } from "@/client/core/navigation/customize-sections";

/** What loaders, guards and static data of every route are handed. */
export interface RouterContext {
  readonly queryClient: QueryClient;
  readonly user: CurrentUser | null;
  /** The feature flags by handle; a missing one is off. */
  readonly features: Readonly<Record<string, boolean>>;
}

/** Decided once for a route, or anew from its context. */
export type ChromeChoice = boolean | ((context: RouterContext) => boolean);

/** One of the two places of a section that moves with the customize area. */
export interface CustomizeGateChoice {
  readonly section: CustomizeSection;
  readonly place: CustomizePlace;
  /** Turns what the path says into the legacy page's search. */
  readonly legacySearch?: (params: Readonly<Record<string, string>>) => Readonly<Record<string, string>>;
}

declare module "@tanstack/react-router" {
  interface StaticDataRouteOption {
    /** The frame's parts are there unless a route on the way to the page hides them. */
    readonly shouldHideSidebar?: ChromeChoice;
    readonly shouldHideTopbar?: ChromeChoice;
    readonly customizeGate?: CustomizeGateChoice;
  }
}
