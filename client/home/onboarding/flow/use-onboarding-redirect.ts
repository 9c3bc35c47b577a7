import { useRedirect } from "@/client/core/navigation/redirect";
import { useOrganizationSetupSkip } from "./organization-setup-skip";
import { getOrganizationSetupSkipPath } from "./step-paths";

interface OnboardingRedirectOptions {
  readonly enabled?: boolean;
  /** Somebody opened the organisation's steps again, although they would skip them. */
  readonly forceOrgSetup?: boolean | undefined;
}

/**
 * Sends on whoever has no part in setting up the organisation. The page may show a spinner in the meantime.
 */
export function useOnboardingRedirect({
  enabled = true,
  forceOrgSetup = false,
}: OnboardingRedirectOptions = {}): { readonly shouldSkip: boolean } {
  const { shouldSkip } = useOrganizationSetupSkip();
  const isSentOn = enabled && !forceOrgSetup && shouldSkip;
  useRedirect(isSentOn ? { to: getOrganizationSetupSkipPath(), replace: true } : null);
  return { shouldSkip };
}
