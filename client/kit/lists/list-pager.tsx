/*
 * Draws the foot of a list shown page by page: the range of rows in view and the buttons that
 * turn. It keeps no state of its own; what it shows and calls is typed after the result of
 * useTurnedPages. Both buttons are disabled while the next page is fetched, so no turn starts
 * during that time.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { useTurnedPages } from "./use-turned-pages";

interface ListPagerProps
  extends Pick<
    ReturnType<typeof useTurnedPages>,
    "rows" | "index" | "hasNext" | "isFetchingNext" | "showPrevious" | "showNext"
  > {
  /**
   * Has to be the size by which the earlier pages were cut, or the range is wrong.
   */
  readonly pageSize: number;
  /** Before the names of its buttons. */
  readonly analyticsId: string;
  readonly analyticsCategory: string;
}

/** Says which rows of a list are shown, and turns to those before and after them. */
export function ListPager({
  rows,
  index,
  pageSize,
  hasNext,
  isFetchingNext,
  showPrevious,
  showNext,
  analyticsId,
  analyticsCategory,
}: ListPagerProps) {
  // The index counts from 0: with 20 rows to a page, index 2 begins at 41, and 7 rows there read
  // 41–47.
  const first = index * pageSize + 1;
  return (
    <div className="flex items-center justify-between gap-2 border-border border-t px-4 py-3">
      <p className="text-secondary-foreground text-sm tabular-nums">
        {rows.length > 0 && `Showing ${first}–${first + rows.length - 1}`}
      </p>
      <div className="flex gap-1.5">
        <Button
          variant="outline"
          size="sm"
          // Who turns page after page by keyboard keeps the focus here.
          focusableWhenDisabled
          disabled={index === 0 || isFetchingNext}
          onClick={showPrevious}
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
          onClick={showNext}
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
