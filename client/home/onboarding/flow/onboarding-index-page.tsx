import { Navigate, useSearch } from "@tanstack/react-router";
import { useOrganizationSetupSkip } from "./organization-setup-skip";
import { getOrganizationSetupSkipPath } from "./step-paths";

/** Leads to the first step of whoever comes. */
export function OnboardingIndexPage() {
  const { forceOrgSetup } = useSearch({ strict: false });
  const { shouldSkip } = useOrganizationSetupSkip();
  if (forceOrgSetup) return <Navigate to="/onboarding/org/create" search={{ forceOrgSetup }} replace />;
  return <Navigate to={shouldSkip ? getOrganizationSetupSkipPath() : "/onboarding/org/create"} replace />;
}
