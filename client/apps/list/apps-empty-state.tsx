/*
 * Picks one of three messages for an empty list: nothing matches the search, nothing is shared, or
 * nothing is owned yet. The search is looked at first, since a search without matches doesn't mean
 * that there are no apps. Clearing the search and creating an app are left to the parent's
 * callbacks.
 */
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import type { AppOwnership } from "./apps-search";

/**
 * AppsGrid takes these same props and hands them on whole, so a field added here must also be
 * given by the page.
 */
export interface AppsEmptyStateProps {
  readonly ownership: AppOwnership;
  readonly query: string;
  readonly onClearSearch: () => void;
  readonly onCreateApp: () => void;
  /** A new app is on its way. */
  readonly isCreating: boolean;
}

/** Says why no app is listed, and what can be done about it. */
export function AppsEmptyState({
  ownership,
  query,
  onClearSearch,
  onCreateApp,
  isCreating,
}: AppsEmptyStateProps) {
  // Blanks alone count as no search, just as in matchingApps, which then lets every app through.
  if (query.trim()) {
    return (
      <EmptyState
        role="status"
        icon="IconMagnifyingGlass"
        title="No apps found"
        description="Try another name or clear your search."
        className="min-h-96"
      >
        <Button
          variant="outline"
          size="sm"
          analyticsId="apps-clear-search"
          analyticsCategory="apps"
          onClick={onClearSearch}
        >
          Clear search
        </Button>
      </EmptyState>
    );
  }
  // No button here: an app the user creates would be their own and wouldn't fill this list.
  if (ownership === "shared") {
    return (
      <EmptyState
        role="status"
        icon="IconWindowCursor"
        title="No apps shared with you yet"
        description="Apps from other people in your organization will appear here."
        className="min-h-96"
      />
    );
  }
  return (
    <EmptyState
      role="status"
      icon="IconWindowCursor"
      title="No apps owned by you yet"
      description="Ask Korvel to build an app for your team."
      className="min-h-96"
    >
      <Button
        size="sm"
        disabled={isCreating}
        aria-busy={isCreating}
        analyticsId="apps-create-first-app"
        analyticsCategory="apps"
        onClick={onCreateApp}
      >
        Create your first app
      </Button>
    </EmptyState>
  );
}
