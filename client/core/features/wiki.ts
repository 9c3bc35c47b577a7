import type { FeaturesConfig } from "@/shared/bridge/payloads/features";

/** Whether the organization has a wiki to read. */
export function isWikiAvailable({ features }: Pick<FeaturesConfig, "features">): boolean {
  return features.journal === true;
}
