/*
 * Shows the list of automations, with the address as the source of search, filters and order. The
 * search goes into an infinite query, its pages are gathered into one list and narrowed to
 * automations, and the table draws what is left, or an error or empty message. The empty state and
 * the create dialog work on the same search through useAgentsSearch, so a change made there comes
 * back to this page through the address.
 */
import { keepPreviousData, useInfiniteQuery } from "@tanstack/react-query";
import { useRef } from "react";
import type { Canvas } from "@/api/types";
import { AutomationsTemplatesDialog } from "@/client/automations/create/automations-templates-dialog";
import { agentListColumns, HIDDEN_AT_FIRST } from "@/client/automations/list/table/agent-list-columns";
import { useAgentsSearch } from "@/client/automations/shared/agents-search";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { entityLabels } from "@/client/core/format/nouns";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AppLink } from "@/client/kit/basics/app-link";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { LoadingBar } from "@/client/kit/feedback/loading-bar";
import { useSmoothedFlag } from "@/client/kit/feedback/use-smoothed-flag";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { ScrollShield } from "@/client/kit/lists/scroll-shield";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { DataTable, type DataTableProps } from "@/client/kit/table/data-table";
import { useCanvasBulkActions } from "@/client/library/bulk/use-canvas-bulk-actions";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";
import { awaitsCanvases, listedCanvases } from "@/client/library/table/listed-canvases";
import { isAutomationCanvas } from "@/client/things/automation/automation-canvas";
import { MarketplaceReviewsLink } from "@/client/things/publication/reviews/marketplace-reviews-link";
import { AgentsEmptyState } from "./agents-empty-state";
import { agentsListQueryOptions } from "./agents-list-query";
import { AgentsToolbar } from "./agents-toolbar";

/** How rows are drawn and where they lead. */
const rows = {
  columns: agentListColumns,
  initialColumnVisibility: HIDDEN_AT_FIRST,
  enableColumnResizing: true,
  // The canvas id and not the position identifies a row, so it stays the same when sorting or a
  // new page moves the automation.
  getRowId: ({ id }) => id,
  // The whole row links to the automation's page. An empty title gets the fallback as well as a
  // missing one, because of || instead of ??.
  getRowLinkProps: ({ original }) => ({
    to: "/agents/$agentId",
    params: { agentId: original.id },
    "data-tab-title": original.title || "Untitled automation",
    // The name is a link of its own, and one stop a row is enough.
    tabIndex: -1,
  }),
  buildContextMenuContent: (canvas) => <CanvasItemMenuItems canvas={canvas} type="contextMenu" />,
} satisfies Omit<DataTableProps<Canvas>, "data">;

/** The automations that a person can see, searched, narrowed and sorted as the address says. */
export function AgentsListPage() {
  usePageTitle("Automations");
  const { features } = useFeaturesConfig();
  const { search, changeSearch } = useAgentsSearch();
  // One element serves three parts: FadeScroll is the scrolling frame, and ScrollShield and
  // InfiniteListLoader take it as their scroll root.
  const scroller = useRef<HTMLDivElement>(null);
  // keepPreviousData leaves the old rows up while a changed search loads, instead of emptying the
  // table. For that time the rows belong to the search before, and isFetching is what gives it
  // away.
  const list = useInfiniteQuery({ ...agentsListQueryOptions(search), placeholderData: keepPreviousData });
  // isFetching is also true for a refetch in the background and for further pages, so the bar can
  // show for these and not just for the first load.
  const isBusy = useSmoothedFlag(list.isFetching, 0, 1000);
  // The hook hands back its share dialog as an element, which has to be rendered below along with
  // passing bulkActions to the table.
  const { bulkActions, shareDialog } = useCanvasBulkActions({
    includeMoveToFolder: false,
    includeAgentToggle: true,
  });
  // Canvases that fail isAutomationCanvas are dropped before anything is counted, so isEmpty
  // speaks of the rows shown and not of what the service sent.
  const automations = listedCanvases(list.data?.pages).filter(isAutomationCanvas);
  const isEmpty = automations.length === 0;
  const isLoading = awaitsCanvases(automations, list);

  // The table header is hidden once loading is over and no rows came, so it stays during the first
  // load. The error is tested before the empty state; otherwise a failed request would read as
  // having no automations. The dialog's setIsOpen passes on opening alone and ignores a close. The
  // loader for further pages is mounted just when there are rows to stand under.
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      {shareDialog}
      <PageHeader className="@container">
        <PageHeaderTitle>Automations</PageHeaderTitle>
        <div className="flex shrink-0 items-center gap-1.5">
          {features.agent_templates === true && (
            <AppLink
              to="/agents/marketplace"
              variant="secondary"
              size="xs"
              analyticsId="agents-browse-marketplace"
              analyticsCategory="agents"
            >
              Browse Marketplace
            </AppLink>
          )}
          {/* Where there is no room for both, the Marketplace leads there. */}
          <div className="contents @max-2xl:hidden">
            <MarketplaceReviewsLink analyticsId="agents-marketplace-reviews" analyticsCategory="agents" />
          </div>
          <AutomationsTemplatesDialog
            isOpen={search.create === true}
            // Once it is closed, the dialog takes the parameter out of the address by itself.
            setIsOpen={(isOpen) => isOpen && changeSearch({ create: true })}
          />
        </div>
        {isBusy && <LoadingBar duration={1200} className="absolute inset-x-0 -bottom-px" />}
      </PageHeader>
      <AgentsToolbar isFetching={list.isFetching} />
      <FadeScroll scrollRef={scroller} fadeDistance="xl" className="min-h-0 flex-1 px-4.5 pb-18">
        <ScrollShield scrollRootRef={scroller} />
        <DataTable
          {...rows}
          bulkActions={bulkActions}
          data={automations}
          isLoading={isLoading}
          tableHeaderClassName={isEmpty && !isLoading ? "hidden" : undefined}
          emptyState={
            list.error ? (
              <ErrorState
                error={list.error}
                title={`Failed to load ${entityLabels.automations}`}
                onRetry={() => void list.refetch()}
                isRetrying={list.isFetching}
                showHomeLink
                className="min-h-96"
                analyticsCategory="agents-error-state"
              />
            ) : (
              <AgentsEmptyState />
            )
          }
        />
        {!isEmpty && (
          <InfiniteListLoader
            hasNextPage={list.hasNextPage}
            isFetchingNextPage={list.isFetchingNextPage}
            fetchNextPage={list.fetchNextPage}
            loadingText={`Loading more ${entityLabels.automations}...`}
            scrollRootRef={scroller}
            rootMargin="600px 0px"
          />
        )}
      </FadeScroll>
    </div>
  );
}
