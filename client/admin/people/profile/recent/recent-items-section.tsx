/*
 * Draws the frame of a profile card, with title and description, and chooses what goes below them.
 * The caller passes its items, the state of the query behind them and the finished content as
 * children. drawItems shows the children for a filled list, and an empty state, a spinner or an
 * error otherwise.
 */
import type { ReactNode } from "react";
import type { Canvas, User } from "@/api/types";
import type { RequestFailure } from "@/client/core/api/api-error";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

/** Whose things a section shows. */
export interface RecentSectionProps {
  readonly user: User;
  readonly name: string;
  readonly isSelf: boolean;
}

interface RecentItemsSectionProps {
  readonly title: string;
  readonly description: string;
  readonly icon: IconName;
  readonly emptyText: string;
  readonly errorCategory: string;
  /**
   * Used only to tell unknown, empty and filled apart; the drawing of the items is left to the
   * children. It must stay undefined until data arrives, or the empty state would show during
   * loading.
   */
  readonly items: readonly Canvas[] | undefined;
  readonly query: {
    readonly isPending: boolean;
    readonly isFetching: boolean;
    readonly error: RequestFailure | null;
    readonly refetch: () => unknown;
  };
  /** The items, with a link to all of them. */
  readonly children: ReactNode;
}

/** What somebody worked on last. */
export function RecentItemsSection({
  title,
  description,
  icon,
  emptyText,
  errorCategory,
  items,
  query,
  children,
}: RecentItemsSectionProps) {
  return (
    <section aria-label={title} className="flex flex-col rounded-[10px] border border-border bg-card">
      <div className="flex flex-col gap-1 px-4 pt-4 pb-2">
        <h2 className="font-medium text-sm">{title}</h2>
        <p className="text-pretty text-secondary-foreground text-xs">{description}</p>
      </div>
      {drawItems()}
    </section>
  );

  function drawItems() {
    // Known items win over the query's state, so a failed refetch doesn't wipe a list that is
    // already on screen.
    if (items) return items.length > 0 ? children : <ProfileEmptyState icon={icon} text={emptyText} />;
    // The spinner fades in after 300 ms, and its box has a fixed height so that the card doesn't
    // collapse while waiting.
    if (query.isPending) {
      return (
        <div className="flex h-36 items-center justify-center transition-opacity delay-300 starting:opacity-0">
          <Spinner size="sm" />
        </div>
      );
    }
    // Reached with neither items nor a pending query. Titles come with or without "Recent ", so it
    // is cut before the word is added: "Recent canvases" and "Automations" give "Failed to load
    // recent canvases" and "Failed to load recent automations". The retry refetches the same
    // query, and isFetching marks the button as busy meanwhile.
    return (
      <ErrorState
        title={`Failed to load recent ${title.replace("Recent ", "").toLowerCase()}`}
        error={query.error}
        onRetry={() => void query.refetch()}
        isRetrying={query.isFetching}
        analyticsCategory={errorCategory}
      />
    );
  }
}

/**
 * Takes the place of the children as a whole, so the link to all items is left out as well.
 */
function ProfileEmptyState({ icon, text }: { readonly icon: IconName; readonly text: string }) {
  return (
    <div className="m-4 mt-2 flex flex-col items-center gap-3 rounded-lg border border-border-strong border-dashed px-6 py-8 text-center">
      <span className="flex size-10 items-center justify-center rounded-full bg-accent text-icon-stroke">
        <Icon name={icon} size={20} />
      </span>
      <p className="text-balance text-secondary-foreground text-sm">{text}</p>
    </div>
  );
}
