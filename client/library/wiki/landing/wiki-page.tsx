/*
 * Resolves the wiki in the address and then shows its first page, its page list, or why it can't
 * be shown. WikiPage decides whether the key is resolved; the two components below it call the
 * same hook again for the details they need. For a resolved wiki the view parameter chooses
 * between list and first page, both set above the chat input. The page bar stands on top in every
 * case.
 */
import { useSearch } from "@tanstack/react-router";
import { defaultWikiLink } from "@/client/core/features/wiki";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AppLink } from "@/client/kit/basics/app-link";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { WikiChatInput } from "@/client/library/wiki/agents/wiki-chat-input";
import { useWikiInstallation } from "./use-wiki-installation";
import { useWikiLanding } from "./use-wiki-landing";
import { WikiChatLayout } from "./wiki-chat-layout";
import { WikiFirstPage } from "./wiki-first-page";
import { WikiLandingSkeleton } from "./wiki-landing-skeleton";
import { WikiPageBar } from "./wiki-page-bar";
import { WikiPageList } from "./wiki-page-list";
import type { WikiSearch } from "./wiki-search";

/** A wiki of the organization: its first page, or the list of its pages. */
export function WikiPage() {
  const { wikiKey, isWikiResolved, extraWiki } = useWikiInstallation();
  // The default wiki and a key that isn't resolved both have no extraWiki, so they share the title
  // "Wiki".
  usePageTitle(extraWiki?.name ?? "Wiki");
  // What was begun in one wiki has no business in the next.
  return isWikiResolved ? <ResolvedWiki key={wikiKey ?? ""} /> : <UnresolvedWiki />;
}

/**
 * Mounted under a key made from the wiki's key, so going from one wiki to another starts it with
 * fresh state, an open dialog included.
 */
function ResolvedWiki() {
  const { wiki, extraWiki } = useWikiInstallation();
  const search: WikiSearch = useSearch({ strict: false });
  // The list view needs the landing data too, but just for the title and icon of its section. It
  // doesn't wait for them.
  const { data } = useWikiLanding(extraWiki?.key);
  const section = data?.data.sections.find(({ slug }) => slug === search.section);
  // For the section "customers" titled "Our customers" the heading is "customers" until the
  // landing data arrives, then "Our customers". A slug that matches no section stays as it is, and
  // without a slug it is "All pages".
  const listTitle = section?.title ?? search.section ?? "All pages";
  const isList = search.view === "pages";
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <WikiPageBar listTitle={isList ? listTitle : undefined} />
      <WikiChatLayout chatInput={<WikiChatInput wiki={wiki} />}>
        {isList ? (
          <WikiPageList
            key={search.section ?? ""}
            wikiKey={extraWiki?.key}
            title={listTitle}
            defaultIcon={section?.icon}
          />
        ) : (
          <WikiFirstPage extraWiki={extraWiki} />
        )}
      </WikiChatLayout>
    </div>
  );
}

/**
 * Three cases in order: the list of wikis is still loading, it failed, or it was loaded and lacks
 * the key. Only the last may say that the wiki wasn't found, so it has to come after the other
 * two.
 */
function UnresolvedWiki() {
  const { isWikiPending, wikiError, refetchWikis } = useWikiInstallation();
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <WikiPageBar listTitle={undefined} />
      {isWikiPending ? (
        <WikiChatLayout chatInput={null}>
          <WikiLandingSkeleton />
        </WikiChatLayout>
      ) : wikiError ? (
        <ErrorState
          error={wikiError}
          title="Failed to load wiki"
          onRetry={() => void refetchWikis()}
          analyticsCategory="wiki-error-state"
          className="flex-1"
        />
      ) : (
        <EmptyState
          icon="IconBooks"
          title="Wiki not found"
          description="It may have been renamed or removed."
          className="flex-1"
        >
          <AppLink {...defaultWikiLink} size="sm" analyticsId="wiki-go-to-default" analyticsCategory="wiki">
            Open organization wiki
          </AppLink>
        </EmptyState>
      )}
    </div>
  );
}
