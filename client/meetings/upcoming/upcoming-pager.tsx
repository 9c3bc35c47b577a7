/*
 * Draws the buttons that turn the pages and, if onReset is given, a "Today" button before them. It
 * keeps no page number: the caller says whether there is a page either way and does the turning,
 * so the buttons follow its flags alone.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface UpcomingPagerProps {
  /**
   * False disables the button but leaves it in place, so the pager keeps its width at both ends.
   */
  readonly hasPrev: boolean;
  readonly hasNext: boolean;
  readonly onPrev: () => void;
  readonly onNext: () => void;
  /** Adds a way back to the first page. */
  readonly onReset?: () => void;
  /**
   * Has no effect without onReset, as there is no button to disable then.
   */
  readonly isResetDisabled?: boolean;
  readonly analyticsCategory: string;
  /**
   * Meant for the arrows. "Today" has text, so it takes the matching text size: "xs" for "iconXs"
   * and "sm" for "iconSm".
   */
  readonly size?: "iconXs" | "iconSm";
}

/** Turns the pages of the events to come. */
export function UpcomingPager({
  hasPrev,
  hasNext,
  onPrev,
  onNext,
  onReset,
  isResetDisabled = false,
  analyticsCategory,
  size = "iconXs",
}: UpcomingPagerProps) {
  // Who turns to the last page with the keyboard keeps their place.
  const button = { variant: "ghost", focusableWhenDisabled: true, analyticsCategory } as const;
  return (
    <div className="flex items-center gap-1">
      {onReset && (
        <Button
          {...button}
          size={size === "iconXs" ? "xs" : "sm"}
          disabled={isResetDisabled}
          analyticsId="meetings-coming-up-today"
          onClick={onReset}
        >
          Today
        </Button>
      )}
      <Tooltip content="Previous">
        <Button
          {...button}
          size={size}
          aria-label="Previous coming up page"
          disabled={!hasPrev}
          analyticsId="meetings-coming-up-previous"
          onClick={onPrev}
        >
          <Icon name="IconChevronLeft" />
        </Button>
      </Tooltip>
      <Tooltip content="Forward">
        <Button
          {...button}
          size={size}
          aria-label="Next coming up page"
          disabled={!hasNext}
          analyticsId="meetings-coming-up-next"
          onClick={onNext}
        >
          <Icon name="IconChevronRight" />
        </Button>
      </Tooltip>
    </div>
  );
}
