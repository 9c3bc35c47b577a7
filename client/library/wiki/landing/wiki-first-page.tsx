/*
 * Loads the landing data of one wiki and turns it into a skeleton, an error with a retry, the
 * landing page or an empty state. The last two get callbacks that go to the page list or set a
 * target. While a target is set the creation dialog is mounted beside them, and closing it clears
 * the target.
 */
import { useNavigate } from "@tanstack/react-router";
import { useState } from "react";
import type { WikiInstallation, WikiLandingData } from "@/api/types";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { WikiEmptyState } from "@/client/library/wiki/agents/wiki-empty-state";
import { CreateWikiPageDialog, type NewWikiPageTarget } from "./create-wiki-page-dialog";
import { useWikiLanding } from "./use-wiki-landing";
import { WikiLanding } from "./wiki-landing";
import { WikiLandingSkeleton } from "./wiki-landing-skeleton";

interface WikiFirstPageProps {
  /** The wiki unless it is the default one. */
  readonly extraWiki: WikiInstallation | undefined;
}

/** What a wiki opens with: its landing page, or the way to its first pages. */
export function WikiFirstPage({ extraWiki }: WikiFirstPageProps) {
  const landing = useWikiLanding(extraWiki?.key);
  const navigate = useNavigate();
  // Doubles as the dialog's open state and its content: undefined means closed, otherwise its kind
  // says whether a page joins an existing section or begins a new one.
  const [target, setTarget] = useState<NewWikiPageTarget>();
  const addSection = () => setTarget({ kind: "new-section" });
  const data = landing.data?.data;
  // Data is looked at before the query's state, so whatever has been loaded stays on screen even
  // if a later fetch fails.
  if (!data) {
    if (landing.isPending) return <WikiLandingSkeleton />;
    return (
      <ErrorState
        error={landing.error}
        title="Failed to load wiki"
        onRetry={() => void landing.refetch()}
        isRetrying={landing.isFetching}
        analyticsCategory="wiki-error-state"
        className="col-start-1 row-start-1 pb-(--wiki-chat-height)"
      />
    );
  }
  return (
    <>
      {hasPages(data) ? (
        <WikiLanding
          landing={data}
          extraWiki={extraWiki}
          onShowAllPages={(section) => void navigate({ to: ".", search: { view: "pages", section } })}
          onAddPage={(section) => setTarget({ kind: "section", section })}
          onAddSection={addSection}
        />
      ) : (
        <WikiEmptyState extraWiki={extraWiki} onAddSection={addSection} />
      )}
      {target && (
        <CreateWikiPageDialog target={target} wikiKey={extraWiki?.key} onClose={() => setTarget(undefined)} />
      )}
    </>
  );
}

/**
 * The home page counts too: a wiki with a home page and empty sections is not empty.
 */
function hasPages({ home_section, sections }: WikiLandingData): boolean {
  return home_section.page !== null || sections.some(({ pages }) => pages.length > 0);
}
