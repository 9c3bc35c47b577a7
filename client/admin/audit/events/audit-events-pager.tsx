/*
 * Draws the footer of a paged list of events: the range of positions on show, and the buttons to
 * the previous and next page. It keeps no state, taking the page, the flags and both actions from
 * the list object it is given.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { useAuditEvents } from "./use-audit-events";

interface AuditEventsPagerProps {
  /**
   * Picked from what useAuditEvents returns, so that a change to the hook's result shows up here
   * as a type error.
   */
  readonly list: Pick<
    ReturnType<typeof useAuditEvents>,
    "events" | "pageSize" | "index" | "hasNext" | "isFetchingNext" | "showPrevious" | "showNext"
  >;
  /** Before the names of its buttons. */
  readonly analyticsId?: string;
  readonly analyticsCategory?: string;
}

/** Says which events are shown, and turns to the newer and older ones. */
export function AuditEventsPager({
  list,
  analyticsId = "audit-events",
  analyticsCategory = "audit-log",
}: AuditEventsPagerProps) {
  // While the next page is being fetched both buttons are disabled, so the page can't be turned
  // from here until the answer is in.
  const { events, pageSize, index, hasNext, isFetchingNext } = list;
  // The index counts from zero and the label from one. On index 2 with 10 to a page, first is 21;
  // if that page holds 7 events, the label reads 21–27. The end is taken from the events present,
  // so a short last page isn't overstated.
  const first = index * pageSize + 1;
  // The paragraph is drawn even without events, when it is empty, since it keeps the buttons at
  // the right edge.
  return (
    <div className="flex items-center justify-between gap-2 border-border border-t px-4 py-3">
      <p className="text-secondary-foreground text-sm tabular-nums">
        {events.length > 0 && `Showing ${first}–${first + events.length - 1}`}
      </p>
      <div className="flex gap-1.5">
        <Button
          variant="outline"
          size="sm"
          // Who turns page after page by keyboard keeps the focus here.
          focusableWhenDisabled
          disabled={index === 0 || isFetchingNext}
          onClick={list.showPrevious}
          analyticsId={`${analyticsId}-prev-page`}
          analyticsCategory={analyticsCategory}
        >
          <Icon name="IconChevronLeft" size={14} />
          Previous
        </Button>
        <Button
          variant="outline"
          size="sm"
          focusableWhenDisabled
          disabled={!hasNext || isFetchingNext}
          onClick={list.showNext}
          analyticsId={`${analyticsId}-next-page`}
          analyticsCategory={analyticsCategory}
        >
          {isFetchingNext ? "Loading…" : "Next"}
          <Icon name="IconChevronRight" size={14} />
        </Button>
      </div>
    </div>
  );
}
