import type { Space } from "@/api/types";
import { defaultWikiLink, isWikiAvailable } from "@/client/core/features/wiki";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { SPACE_DESTINATIONS, type SpaceDestination } from "@/client/spaces/space-destinations";
import { isSpaceKey } from "@/client/things/connection/space-keys";
import type { FeaturesConfig } from "@/shared/bridge/payloads/features";
import type { NavigationRailIconProps } from "./navigation-rail-icon";

/** A place that the navigation rail can lead to. */
export interface NavigationRailDestination {
  /** What the user's pins name it by. */
  readonly key: string;
  readonly to:
    | "/library"
    | "/meetings"
    | "/agents"
    | "/skills"
    | "/customize/connectors"
    | (typeof defaultWikiLink)["to"]
    | "/apps"
    | "/canvases"
    | SpaceDestination["to"];
  readonly params?: (typeof defaultWikiLink)["params"];
  readonly label: string;
  readonly icon: NavigationRailIconProps["icon"];
  /** The label is long for the rail's width. */
  readonly tightLabel?: boolean;
  /** Optional ones stand under "More" until they are pinned. */
  readonly placement: "locked" | "optional";
  readonly isAvailable?: (config: FeaturesConfig) => boolean;
}

const hasCustomizeArea = ({ features }: FeaturesConfig) => features.customize_area === true;

/** Everything but Home, which always comes first. */
export const navigationRailBaseDestinations: readonly NavigationRailDestination[] = [
  {
    key: "library",
    to: "/library",
    label: "Library",
    icon: "IconFiles",
    placement: "locked",
    isAvailable: ({ features }) => features.chat_document_split === true,
  },
  { key: "meetings", to: "/meetings", label: "Meetings", icon: "IconCalendar2", placement: "locked" },
  {
    key: "agents",
    to: "/agents",
    label: capitalize(entityLabels.automations),
    icon: "IconPlayCircle",
    tightLabel: true,
    placement: "locked",
  },
  {
    key: "skills",
    to: "/skills",
    label: "Skills",
    icon: "IconBuildingBlocks",
    placement: "locked",
    // The customize area has them too.
    isAvailable: (config) => !hasCustomizeArea(config),
  },
  {
    key: "customize",
    to: "/customize/connectors",
    label: "Customize",
    icon: "IconSliders",
    tightLabel: true,
    placement: "locked",
    isAvailable: hasCustomizeArea,
  },
  {
    key: "wiki",
    ...defaultWikiLink,
    label: "Wiki",
    icon: "IconBooks",
    placement: "optional",
    isAvailable: isWikiAvailable,
  },
  {
    key: "apps",
    to: "/apps",
    label: "Apps",
    icon: "IconWindowCursor",
    placement: "optional",
    isAvailable: ({ features }) => features.data_stores === true,
  },
  {
    key: "canvases",
    to: "/canvases",
    label: capitalize(entityLabels.canvases),
    icon: "IconFileText",
    placement: "optional",
  },
];

/** The pages that the organization's connections bring. */
export function spacesToNavigationRailDestinations(spaces: readonly Space[]): NavigationRailDestination[] {
  return spaces.flatMap(({ key, name, available }) => {
    if (!available || !isSpaceKey(key)) return [];
    const { to, icon } = SPACE_DESTINATIONS[key];
    return { key, to, label: name, icon, tightLabel: true, placement: "optional" };
  });
}

export interface MoreDestination {
  readonly destination: NavigationRailDestination;
  readonly pinned: boolean;
}

export interface NavigationRailResolution {
  readonly fixed: readonly NavigationRailDestination[];
  readonly pinned: readonly NavigationRailDestination[];
  /** What the user can pin, and what is pinned of it. */
  readonly more: readonly MoreDestination[];
}

interface ResolutionOptions {
  readonly destinations?: readonly NavigationRailDestination[];
  readonly features: FeaturesConfig;
  /** Keys in the user's order. Those that lead nowhere count for nothing. */
  readonly pins: readonly string[];
  /** Without it everything stands on the rail. */
  readonly customizable: boolean;
}

/** What stands on the rail and what under "More". */
export function resolveNavigationRail({
  destinations = navigationRailBaseDestinations,
  features,
  pins,
  customizable,
}: ResolutionOptions): NavigationRailResolution {
  const available = destinations.filter(({ isAvailable }) => !isAvailable || isAvailable(features));
  if (!customizable) return { fixed: available, pinned: [], more: [] };
  const optional = available.filter(({ placement }) => placement === "optional");
  const pinned = [...new Set(pins)].flatMap((pin) => optional.find(({ key }) => key === pin) ?? []);
  return {
    fixed: available.filter(({ placement }) => placement === "locked"),
    pinned,
    more: optional.map((destination) => ({ destination, pinned: pinned.includes(destination) })),
  };
}
