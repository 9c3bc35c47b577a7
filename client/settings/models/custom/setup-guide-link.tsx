/*
 * Links to the custom models page below the documentation address, opened from wherever it's
 * placed; analyticsId tells those places apart, while the analytics category stays the same.
 */
import { DOCUMENTATION_URL } from "@/client/core/links/support-addresses";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { ORG_MODELS_CATEGORY } from "./org-model-field";

export function SetupGuideLink({ analyticsId }: { readonly analyticsId: string }) {
  return (
    <ExternalLink
      href={`${DOCUMENTATION_URL}/custom-models`}
      className="inline whitespace-normal text-sm"
      analyticsId={analyticsId}
      analyticsCategory={ORG_MODELS_CATEGORY}
    >
      Read the setup guide
    </ExternalLink>
  );
}
