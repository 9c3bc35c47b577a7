import type { FeaturesConfig } from "@/shared/bridge/payloads/features";

/** Where the organization's own wiki stands. A link that names no key would keep that of the wiki in view. */
export const defaultWikiLink = { to: "/wiki/{-$wikiKey}", params: { wikiKey: undefined } } as const;

/** Whether the organization has a wiki to read. */
export function isWikiAvailable({ features }: Pick<FeaturesConfig, "features">): boolean {
  return features.journal === true;
}
