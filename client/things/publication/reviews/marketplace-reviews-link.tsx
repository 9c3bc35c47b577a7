/*
 * Draws the link to the Marketplace reviews for those who may decide on them, with a badge for the
 * number waiting. The permission also decides whether that number is requested at all.
 */
import { useApiQuery } from "@/client/core/api/queries";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";
import { useCanReviewMarketplace } from "./use-can-review-marketplace";

/** Leads admins to what awaits their decision, and says how much that is. */
export function MarketplaceReviewsLink(props: AnalyticsProps) {
  // Undefined, while the permission is not known yet, is treated like a refusal: no request and no
  // link.
  const canReview = useCanReviewMarketplace() === true;
  const { data } = useApiQuery(
    "get",
    "/agent_templates/publication_summaries/pending_count",
    {},
    { enabled: canReview },
  );
  // Stays below the query, since hooks have to run in the same order on each render.
  if (!canReview) return null;
  // While loading or after a failure this is 0, and the link appears without a badge.
  const count = data?.data.pending_count ?? 0;
  return (
    <AppLink
      {...props}
      to="/agents/marketplace-reviews"
      variant="secondary"
      size="xs"
      aria-label={count > 0 ? `Marketplace reviews, ${count} awaiting review` : undefined}
    >
      Marketplace reviews
      {count > 0 && (
        <Badge aria-hidden size="xs" rounded="full" className="tabular-nums">
          {count}
        </Badge>
      )}
    </AppLink>
  );
}
