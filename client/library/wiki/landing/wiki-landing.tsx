/*
 * Arranges the landing data of a wiki in one of two layouts, chosen by the width of the window.
 * The activity data, the side content and the expanded state are prepared once, and both layouts
 * draw from them. On a wide window the activity and side sections share a pane that the toggle
 * hides; on a narrow one they are stacked in the single scrolling column. The actions for pages
 * and sections are passed on to the sections unchanged.
 */
import { useState } from "react";
import type { WikiInstallation, WikiLandingData } from "@/api/types";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { useUpdateClaimStatus } from "@/client/library/wiki/activity/use-update-claim-status";
import { WikiActivityPanel } from "@/client/library/wiki/activity/wiki-activity-panel";
import { useOrgWikiMaintainer } from "@/client/library/wiki/agents/use-org-wiki-maintainer";
import { WikiMaintainerMissingBanner } from "@/client/library/wiki/agents/wiki-maintainer-missing-banner";
import { WikiUpdatesStatus } from "@/client/library/wiki/agents/wiki-updates-status";
import { WikiPageIcon } from "@/client/library/wiki/blocks/wiki-page-icon";
import { RECENT_PAGES } from "@/shared/wiki/entity-types";
import { WikiActivityToggle } from "./wiki-activity-toggle";
import { useHasWikiPane, WikiPane } from "./wiki-pane";
import { MainSections, SideSections, type WikiLandingActions } from "./wiki-sections";

interface WikiLandingProps extends WikiLandingActions {
  readonly landing: WikiLandingData;
  /** The wiki unless it is the default one. */
  readonly extraWiki: WikiInstallation | undefined;
}

/** The first page of a wiki: where to begin, its sections, and what has changed. */
export function WikiLanding({ landing, extraWiki, ...actions }: WikiLandingProps) {
  const hasPane = useHasWikiPane();
  const [isExpanded, setIsExpanded] = useState(true);
  // The latest pages arrive as an ordinary section with a reserved slug. If it is absent the list
  // is empty, and with a digest that is null or has no rows hasActivity is then false.
  const recentPages = landing.sections.find(({ slug }) => slug === RECENT_PAGES)?.pages ?? [];
  const hasActivity = recentPages.length > 0 || Boolean(landing.digest?.rows.length);
  const toggle = () => setIsExpanded(!isExpanded);
  const { isOrgWikiMaintainerMissing } = useOrgWikiMaintainer();
  // The missing maintainer is the organization's, so the banner is held back when another wiki is
  // open.
  const notice = !extraWiki && isOrgWikiMaintainerMissing && <WikiMaintainerMissingBanner />;
  // Indexes the pages of all sections by id, so that the activity can find an icon from an id
  // alone.
  const pages = new Map(landing.sections.flatMap((section) => section.pages.map((page) => [page.id, page])));
  // This object calls a hook while it is built, so it has to stay above the early return for
  // narrow windows: hooks must run in the same order on each render.
  const activity = {
    digest: landing.digest,
    recentPages,
    // Gives undefined for a page that none of the landing sections contains.
    renderPageIcon: (pageId: string) => {
      const page = pages.get(pageId);
      return page && <WikiPageIcon page={page} defaultIcon="IconFileText" />;
    },
    onUpdateClaimStatus: useUpdateClaimStatus(),
  };
  const sideContent = (
    <>
      <SideSections landing={landing} onShowAllPages={actions.onShowAllPages} />
      <WikiUpdatesStatus variant="sidebar" extraWiki={extraWiki} />
    </>
  );

  // Here collapsing hides the side content only if there is activity. With isExpanded false and
  // hasActivity false it stays in the column, whereas in the wide layout it goes with the pane.
  if (!hasPane) {
    return (
      <div className="col-start-1 row-start-1 flex min-w-0 flex-col gap-8 overflow-y-auto scroll-pb-(--wiki-chat-height) px-4.5 pt-5 pb-[calc(var(--wiki-chat-height)+1.25rem)]">
        {notice}
        <WikiActivityPanel {...activity} expanded={isExpanded} onToggleExpanded={toggle} />
        <MainSections landing={landing} {...actions} />
        {(isExpanded || !hasActivity) && sideContent}
      </div>
    );
  }
  return (
    <>
      <FadeScroll
        fadeDistance="md"
        className="col-start-1 row-start-1 min-w-0 scroll-pb-(--wiki-chat-height) pb-[calc(var(--wiki-chat-height)+1.25rem)]"
      >
        <div className="mx-auto flex max-w-189 flex-col gap-8 px-4.5 pt-5">
          {notice}
          <MainSections
            landing={landing}
            {...actions}
            activityControl={
              <WikiActivityToggle isExpanded={isExpanded} hasActivity={hasActivity} onToggle={toggle} />
            }
          />
        </div>
      </FadeScroll>
      <WikiPane isHidden={!isExpanded}>
        <WikiActivityPanel {...activity} scrollable>
          {sideContent}
        </WikiActivityPanel>
      </WikiPane>
    </>
  );
}
