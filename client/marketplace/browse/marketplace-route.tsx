import { Navigate } from "@tanstack/react-router";
import { useUserFeatures } from "@/client/core/features/features-store";
import { MarketplacePage } from "./marketplace-page";

/** The Marketplace, for those who have it. */
export function MarketplaceRoute() {
  const features = useUserFeatures();
  if (!features) return null;
  return features.agent_templates === true ? <MarketplacePage /> : <Navigate to="/agents" replace />;
}
