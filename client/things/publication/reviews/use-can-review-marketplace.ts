/*
 * Joins the person's features with the role from the session. Until the features have loaded it
 * answers undefined, so that callers can tell waiting from a refusal.
 */
import { useUserFeatures } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { canReviewMarketplace } from "./can-review-marketplace";

/** Undefined until it is known. */
export function useCanReviewMarketplace(): boolean | undefined {
  const features = useUserFeatures();
  const { user } = useSession();
  if (!features) return undefined;
  return canReviewMarketplace({
    agentTemplatesEnabled: features.agent_templates === true,
    role: user?.role,
  });
}
