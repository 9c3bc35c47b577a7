/*
 * Puts the lists of submissions beside the review of the chosen one. The summaries are loaded here
 * rather than in the pending list, because three places share them: the count in the header, the
 * rows under "Needs review", and the summary that the panel starts from. Tab and selection are
 * owned by the caller, so each change goes out through a callback and comes back as a prop. The
 * reviewed list loads its own data.
 */
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { EarlyAccessBadge } from "@/client/kit/basics/access-badges";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { cn } from "@/client/kit/cn";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { Tabs, TabsContent, TabsList, TabsTrigger } from "@/client/kit/tabs/tabs";
import { PendingPublicationsList } from "@/client/marketplace/reviews/list/pending-publications-list";
import { ReviewedPublicationsList } from "@/client/marketplace/reviews/list/reviewed-publications-list";
import { PublicationReviewPanel } from "@/client/marketplace/reviews/panel/publication-review-panel";
import type { ReviewsTab } from "./marketplace-reviews-search";
import { REVIEWS_CATEGORY } from "./reviews-category";

/**
 * Counts summaries, not rows: a page of 30 gives fewer than 30 rows when some of them hold nothing
 * pending.
 */
const PAGE_SIZE = 30;

interface MarketplaceReviewsPageProps {
  readonly tab: ReviewsTab;
  /**
   * Undefined while nothing is chosen. It also decides which side stays visible where there is
   * room for one only.
   */
  readonly publicationId: string | undefined;
  readonly onTabChange: (tab: ReviewsTab) => void;
  /**
   * An id opens a review, null closes it.
   */
  readonly onSelectPublication: (publicationId: string | null) => void;
}

/** Where admins decide on what is submitted to the Marketplace. */
export function MarketplaceReviewsPage({
  tab,
  publicationId,
  onTabChange,
  onSelectPublication,
}: MarketplaceReviewsPageProps) {
  usePageTitle("Marketplace reviews");
  // The whole query is passed on to the pending list, which needs its loading state and
  // `fetchNextPage` besides the items.
  const list = useApiInfiniteQuery("get", "/agent_templates/publication_summaries", {
    params: { query: { pending_only: true, size: PAGE_SIZE } },
  });
  const summaries = list.data?.pages.flatMap(({ data }) => data) ?? [];
  // Filters and pairs in one step, keeping the order of the summaries. Two summaries with a
  // pending submission and one whose `latest_after_approved` is null give two items.
  const pending = summaries.flatMap((summary) => {
    const publication = summary.latest_after_approved;
    // The row needs both the submission and the summary of its listing, so they travel together. A
    // missing submission or another status yields an empty array, which leaves the summary out of
    // the list and the count.
    return publication?.status === "pending" ? [{ summary, publication }] : [];
  });
  // Searches all loaded summaries, not just the pending ones, so a submission with another status
  // still brings its summary along. Nothing is found when the id came from the address and its
  // page isn't loaded, or from the reviewed list; the panel then gets null and depends on its own
  // request. The result matters only while `publicationId` is set, since the panel is drawn only
  // then.
  const selected = summaries.find(({ latest_after_approved }) => latest_after_approved?.id === publicationId);

  // The count covers loaded pages only, so 28 pending items with another page to come read "28+
  // awaiting review"; after an error it is hidden. The outermost element is the container that the
  // width rules below measure, not the window. The panel is keyed by the id, so choosing another
  // submission mounts a new one and no state of the last review is carried over.
  return (
    <div className="@container flex min-h-0 min-w-0 flex-1 flex-col">
      <PageHeader>
        <div className="flex min-w-0 items-center gap-2">
          <PageHeaderTitle>Marketplace reviews</PageHeaderTitle>
          <EarlyAccessBadge className="max-sm:hidden" />
          {list.data && !list.isError && (
            <Badge variant="secondary" size="sm" className="tabular-nums">
              {pending.length}
              {list.hasNextPage && "+"} awaiting review
            </Badge>
          )}
        </div>
        <div className="flex shrink-0 items-center gap-1.5 max-sm:hidden">
          <AppLink
            to="/agents"
            variant="secondary"
            size="xs"
            analyticsId="marketplace-reviews-my-automations"
            analyticsCategory={REVIEWS_CATEGORY}
          >
            My automations
          </AppLink>
          <AppLink
            to="/agents/marketplace"
            variant="secondary"
            size="xs"
            analyticsId="marketplace-reviews-browse-marketplace"
            analyticsCategory={REVIEWS_CATEGORY}
          >
            Browse Marketplace
          </AppLink>
        </div>
      </PageHeader>
      <div className="flex min-h-0 flex-1">
        <Tabs
          value={tab}
          onValueChange={onTabChange}
          className={cn(
            "min-h-0 w-full gap-0 border-border @3xl:w-[clamp(20rem,32%,28rem)] @3xl:shrink-0 @3xl:border-r",
            // Where there is room for one side, what was chosen takes the place of the list.
            publicationId && "@max-3xl:hidden",
          )}
        >
          <div className="px-4.5 py-2">
            <TabsList className="w-full">
              <TabsTrigger value="pending">Needs review</TabsTrigger>
              <TabsTrigger value="reviewed">Reviewed</TabsTrigger>
            </TabsList>
          </div>
          <TabsContent value="pending" className="flex min-h-0 flex-col">
            <PendingPublicationsList
              items={pending}
              list={list}
              publicationId={publicationId}
              onSelectPublication={onSelectPublication}
            />
          </TabsContent>
          <TabsContent value="reviewed" className="flex min-h-0 flex-col">
            <ReviewedPublicationsList
              publicationId={publicationId}
              onSelectPublication={onSelectPublication}
            />
          </TabsContent>
        </Tabs>
        <section
          aria-label="Marketplace publication review"
          className={cn("flex min-h-0 min-w-0 flex-1 flex-col", !publicationId && "@max-3xl:hidden")}
        >
          {publicationId ? (
            <PublicationReviewPanel
              key={publicationId}
              publicationId={publicationId}
              selectedSummary={selected ?? null}
              onClose={() => onSelectPublication(null)}
            />
          ) : (
            <EmptyState
              icon="IconFileText"
              title="Select a publication to review"
              description="Review the immutable submitted snapshot before approving or rejecting it."
              className="flex-1"
            />
          )}
        </section>
      </div>
    </div>
  );
}
