/*
 * Shows the offered automations as a grid of cards that grows by further pages. The search in the
 * address shapes the query, and the toolbar changes that search, so a new filter or order comes
 * back here as a new query. The loaded pages become one list of templates, whose installers are
 * looked up together and handed to the cards as a map. renderList then settles whether an error,
 * an empty state, skeletons or cards appear.
 */
import { keepPreviousData, useInfiniteQuery } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { AutomationsTemplatesDialog } from "@/client/automations/create/automations-templates-dialog";
import { useAgentsSearch } from "@/client/automations/shared/agents-search";
import { useUsersByIds } from "@/client/core/queries/users";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { EarlyAccessBadge } from "@/client/kit/basics/access-badges";
import { AppLink } from "@/client/kit/basics/app-link";
import { CardGrid } from "@/client/kit/basics/card";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { awaitsCanvases, listedCanvases } from "@/client/library/table/listed-canvases";
import { MarketplaceTemplateCard } from "@/client/marketplace/browse/template/marketplace-template-card";
import { skillCardSkeletons } from "@/client/skills/cards/skill-card";
import { TEMPLATES_CATEGORY } from "@/client/things/publication/install/templates-category";
import { MarketplaceReviewsLink } from "@/client/things/publication/reviews/marketplace-reviews-link";
import { marketplaceQueryOptions } from "./marketplace-search";
import { MarketplaceToolbar } from "./marketplace-toolbar";

/** The automations that others offer, searched, narrowed and sorted as the address says. */
export function MarketplacePage() {
  usePageTitle("Marketplace");
  const { search } = useAgentsSearch();
  // Shared by the scroll area and the loader, which has to measure its 600px margin against this
  // element and not the window.
  const scroller = useRef<HTMLDivElement>(null);
  const [isCreating, setIsCreating] = useState(false);
  // While a changed search loads, the former result stays in list.data, so the cards needn't
  // vanish with each new query or order. Until the answer is there, they belong to the earlier
  // search.
  const list = useInfiniteQuery({ ...marketplaceQueryOptions(search), placeholderData: keepPreviousData });
  // What follows, from the empty check to the lookup of users, counts the entries left by this
  // filter and not all that were loaded.
  const templates = listedCanvases(list.data?.pages).filter(({ type }) => type === "out");
  // One lookup serves the whole list instead of one for each card. A template without installer
  // ids adds nothing to it.
  const { usersById } = useUsersByIds(
    templates.flatMap(({ installer_user_ids }) => installer_user_ids ?? []),
  );
  const isLoading = awaitsCanvases(templates, list);

  const renderList = () => {
    // An error takes the place of the list only where there is nothing else to show. If a later
    // page or a renewed read fails, the cards already loaded stay.
    if (list.error && templates.length === 0) {
      return (
        <ErrorState
          error={list.error}
          title="Failed to load Marketplace automations"
          onRetry={() => void list.refetch()}
          isRetrying={list.isFetching}
          className="min-h-96"
          analyticsCategory={TEMPLATES_CATEGORY}
        />
      );
    }
    // An empty list means that nothing is offered only once no answer is awaited. Without the
    // second condition the message would show before the first result.
    if (templates.length === 0 && !isLoading) return <NothingOffered query={search.query} />;
    return (
      <>
        <h2 className="sr-only">Automations</h2>
        <CardGrid aria-busy={isLoading}>
          {isLoading
            ? skillCardSkeletons
            : templates.map((template) => (
                <MarketplaceTemplateCard key={template.id} template={template} usersById={usersById} />
              ))}
        </CardGrid>
      </>
    );
  };
  // The loader comes after the cards inside the scroll area and is left out while there are none,
  // so it stays away from the error and the empty state.
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <PageHeader className="@container">
        <div className="flex min-w-0 items-center gap-2">
          <PageHeaderTitle>Marketplace</PageHeaderTitle>
          <EarlyAccessBadge className="@max-2xl:hidden" />
        </div>
        <div className="flex shrink-0 items-center gap-1.5">
          <AppLink
            to="/agents"
            variant="secondary"
            size="xs"
            // The navigation leads there, too.
            className="@max-2xl:hidden"
            analyticsId="agents-marketplace-my-agents"
            analyticsCategory="agents"
          >
            My automations
          </AppLink>
          <MarketplaceReviewsLink
            analyticsId="agents-marketplace-marketplace-reviews"
            analyticsCategory="agents"
          />
          <AutomationsTemplatesDialog isOpen={isCreating} setIsOpen={setIsCreating} />
        </div>
      </PageHeader>
      <MarketplaceToolbar isFetching={list.isFetching} />
      <FadeScroll scrollRef={scroller} fadeDistance="xl" className="min-h-0 flex-1 px-4.5 pt-1 pb-8">
        {renderList()}
        {templates.length > 0 && (
          <InfiniteListLoader
            hasNextPage={list.hasNextPage}
            isFetchingNextPage={list.isFetchingNextPage}
            fetchNextPage={list.fetchNextPage}
            loadingText="Loading more automations..."
            scrollRootRef={scroller}
            rootMargin="600px 0px"
          />
        )}
      </FadeScroll>
    </div>
  );
}

/**
 * The query is tested for truth, so an empty string gets the general message and not a pair of
 * quotes around nothing.
 */
function NothingOffered({ query }: { readonly query: string | undefined }) {
  if (query) {
    return (
      <EmptyState
        icon="IconMagnifyingGlass"
        title={`No Marketplace automations found for "${query}"`}
        className="min-h-96"
      />
    );
  }
  return (
    <EmptyState
      icon="IconGlobus"
      title="No automations published to Marketplace yet"
      description="Publish an automation to make it available to your team."
      className="min-h-96"
    />
  );
}
