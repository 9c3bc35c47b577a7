/*
 * Shows the Marketplace or leads to the automations, depending on the feature agent_templates.
 */
import { useUserFeatures } from "@/client/core/features/features-store";
import { Redirect } from "@/client/core/navigation/redirect";
import { MarketplacePage } from "./marketplace-page";

/** The Marketplace, for those who have it. */
export function MarketplaceRoute() {
  const features = useUserFeatures();
  // Without known features, redirecting could turn away somebody who has it.
  if (!features) return null;
  return features.agent_templates === true ? <MarketplacePage /> : <Redirect to="/agents" replace />;
}
