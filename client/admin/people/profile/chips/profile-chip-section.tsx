/*
 * Draws one titled row of chips for a profile and decides what stands in their place when there
 * are none to show. The caller passes the query's state and the chips it made from the data;
 * drawContent picks chips, empty text, spinner or error from them. The action is drawn after that
 * content in every one of these states.
 */
import type { ReactNode } from "react";
import type { RequestFailure } from "@/client/core/api/api-error";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";

interface ProfileChipSectionProps {
  readonly title: string;
  readonly emptyText: string;
  readonly errorCategory: string;
  /**
   * Just the parts of a query's result that are needed here, so queries with different data types
   * all fit.
   */
  readonly query: {
    readonly isPending: boolean;
    readonly isFetching: boolean;
    readonly error: RequestFailure | null;
    readonly refetch: () => unknown;
  };
  /** One chip for each thing; undefined while they aren't known. */
  readonly chips: readonly ReactNode[] | undefined;
  /** A button after them. */
  readonly action?: ReactNode;
}

/** What belongs to a person, in one line. */
export function ProfileChipSection({
  title,
  emptyText,
  errorCategory,
  query,
  chips,
  action,
}: ProfileChipSectionProps) {
  return (
    <section aria-label={title} className="flex min-h-8 gap-4">
      <h2 className="w-24 shrink-0 py-1.5 text-secondary-foreground text-sm">{title}</h2>
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-1.5">
        {drawContent()}
        {action}
      </div>
    </section>
  );

  function drawContent() {
    // Chips are tested before the query's state, so data that is already there stays visible when
    // a later refetch fails. An empty array is truthy and ends here too, with the empty text.
    if (chips) {
      if (chips.length > 0) return chips;
      return <p className="text-secondary-foreground text-sm">{emptyText}</p>;
    }
    // The fade waits 300 ms, so a quick answer shows no flash of a spinner.
    if (query.isPending) {
      return (
        <span className="flex size-8 items-center justify-center rounded-md border border-border transition-opacity delay-300 starting:opacity-0">
          <Spinner size="sm" />
        </span>
      );
    }
    return (
      <ErrorState
        title={`Failed to load ${title.toLowerCase()}`}
        error={query.error}
        onRetry={() => void query.refetch()}
        isRetrying={query.isFetching}
        analyticsCategory={errorCategory}
        className="w-full"
      />
    );
  }
}
