/*
 * Draws nothing itself: it picks a first step from the address and the session and redirects
 * there, replacing the history entry so that going back doesn't land here again.
 */
import { useSearch } from "@tanstack/react-router";
import { Redirect } from "@/client/core/navigation/redirect";
import { useOrganizationSetupSkip } from "./organization-setup-skip";
import { getOrganizationSetupSkipPath } from "./step-paths";

/** Leads to the first step of whoever comes. */
export function OnboardingIndexPage() {
  const { forceOrgSetup } = useSearch({ strict: false });
  const { shouldSkip } = useOrganizationSetupSkip();
  // This comes before the skip, and the flag travels along because the organisation's step reads
  // it too, and would otherwise send the person on.
  if (forceOrgSetup) return <Redirect to="/onboarding/org/create" search={{ forceOrgSetup }} replace />;
  return <Redirect to={shouldSkip ? getOrganizationSetupSkipPath() : "/onboarding/org/create"} replace />;
}
