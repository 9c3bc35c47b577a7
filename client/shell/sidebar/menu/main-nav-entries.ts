/*
 * Holds the main destinations as plain data and filters them by the features that are switched on.
 * Links and routes are kept apart on purpose: to is the address to open, while routes lists the
 * router's ids, with the layout prefix, under which the entry is marked. The types tie those ids
 * to the registered route tree, so a renamed route shows up when types are checked.
 */
import type { RegisteredRouter, RouteIds } from "@tanstack/react-router";
import { defaultWikiLink, isWikiAvailable } from "@/client/core/features/wiki";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import type { ShortcutId } from "@/client/core/shortcuts/bindings";
import type { IconName } from "@/client/kit/icons/registry";
import type { FeaturesConfig } from "@/shared/bridge/payloads/features";

export interface MainNavEntry {
  readonly id: string;
  readonly label: string;
  /**
   * A closed list of literal paths. The wiki's comes from defaultWikiLink, so it follows any
   * change made there.
   */
  readonly to:
    | "/home"
    | "/library"
    | "/meetings"
    | "/skills"
    | (typeof defaultWikiLink)["to"]
    | "/agents"
    | "/apps";
  /**
   * Filled by the wiki entry alone, when it spreads defaultWikiLink.
   */
  readonly params?: (typeof defaultWikiLink)["params"];
  readonly tooltip: string;
  /**
   * Home is the one entry that sets it.
   */
  readonly shortcut?: ShortcutId;
  readonly icon: IconName;
  /** The pages at which the entry marks where the user is. Pages below them aren't among them. */
  readonly routes: readonly RouteIds<RegisteredRouter["routeTree"]>[];
  readonly hasChevron: boolean;
  /**
   * Without it the entry is offered to everybody.
   */
  readonly isOffered?: (config: FeaturesConfig) => boolean;
}

/** The app's main destinations, in the order of the sidebar. */
const ENTRIES: readonly MainNavEntry[] = [
  {
    id: "home",
    label: "Home",
    to: "/home",
    tooltip: "Go to home",
    shortcut: "home",
    icon: "IconHomeOpen",
    routes: ["/_authenticated-route/home"],
    hasChevron: true,
  },
  {
    id: "library",
    label: "Library",
    to: "/library",
    tooltip: "Browse your canvases",
    icon: "IconFiles",
    routes: ["/_authenticated-route/library"],
    hasChevron: true,
    // The same flag limits the recents to chats.
    isOffered: ({ features }) => features.chat_document_split === true,
  },
  {
    id: "meetings",
    label: "Meetings",
    to: "/meetings",
    tooltip: "View upcoming meetings and meeting notes",
    icon: "IconCalendar2",
    routes: ["/_authenticated-route/meetings"],
    hasChevron: true,
  },
  {
    id: "skills",
    label: "Skills",
    to: "/skills",
    tooltip: "Manage reusable instruction bundles",
    icon: "IconBuildingBlocks",
    routes: ["/_authenticated-route/skills"],
    hasChevron: true,
  },
  {
    id: "wiki",
    label: "Wiki",
    ...defaultWikiLink,
    tooltip: "Organization wiki",
    icon: "IconBooks",
    routes: ["/_authenticated-route/wiki/{-$wikiKey}"],
    hasChevron: false,
    isOffered: isWikiAvailable,
  },
  {
    id: "agents",
    label: capitalize(entityLabels.automations),
    to: "/agents",
    tooltip: "Automate tasks with Korvel",
    icon: "IconPlayCircle",
    routes: [
      "/_authenticated-route/agents",
      "/_authenticated-route/agents/marketplace",
      "/_authenticated-route/agents/marketplace-reviews",
    ],
    hasChevron: false,
  },
  {
    id: "apps",
    label: "Apps",
    to: "/apps",
    tooltip: "Browse your apps",
    icon: "IconWindowCursor",
    routes: ["/_authenticated-route/apps"],
    hasChevron: true,
    // The same flag lets pinned apps into the sidebar.
    isOffered: ({ features }) => features.data_stores === true,
  },
];

/**
 * Keeps the order of ENTRIES and returns a new array on each call. With both feature flags off and
 * no wiki, four of the seven are left: home, meetings, skills and agents.
 */
export function mainNavEntries(config: FeaturesConfig): MainNavEntry[] {
  return ENTRIES.filter(({ isOffered }) => !isOffered || isOffered(config));
}
