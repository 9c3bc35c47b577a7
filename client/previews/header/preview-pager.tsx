/*
 * Shows a position such as "1 of 3" between two buttons, in the center slot of the header around
 * it. It keeps no position itself: a click calls back, and the number moves when the owner passes
 * another `index`. Under no header nothing is drawn, as the portal gets no fallback.
 */
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { PreviewHeaderPortal } from "./preview-header-controls";

interface PreviewPagerProps {
  /** Counted from 0. */
  readonly index: number;
  /**
   * With a count of 3, index 0 disables the previous button and index 2 the next one, since 2 >= 3
   * - 1.
   */
  readonly count: number;
  /** What is turned: "page", "slide". */
  readonly unit: string;
  /**
   * Not called at the first page, where the button is disabled.
   */
  readonly onPrevious: () => void;
  readonly onNext: () => void;
}

/** Says in the preview's header where one stands, and turns the pages. */
export function PreviewPager({ index, count, unit, onPrevious, onNext }: PreviewPagerProps) {
  // The buttons hide when the container around the header is at most 240 pixels wide. The width is
  // that of the column where the slot stands, not of the place where the pager is written.
  return (
    <PreviewHeaderPortal placement="center">
      <div className="flex items-center gap-0.5 text-secondary-foreground text-sm">
        <IconButton
          label={`Previous ${unit}`}
          size="iconXs"
          disabled={index <= 0}
          focusableWhenDisabled
          analyticsId="canvas-preview-nav-previous"
          analyticsCategory="canvas-attachment-panel"
          onClick={onPrevious}
          className="@max-[240px]:hidden"
        >
          <Icon name="IconChevronLeftMedium" size={14} />
        </IconButton>
        <span className="whitespace-nowrap px-1 tabular-nums">
          <span
            // A new one for each number, so that it moves in.
            key={index}
            className="inline-block transition duration-200 ease-in-out motion-reduce:transition-none starting:translate-y-1.5 starting:opacity-0"
          >
            {index + 1}
          </span>
          {` of ${count}`}
        </span>
        <IconButton
          label={`Next ${unit}`}
          size="iconXs"
          disabled={index >= count - 1}
          focusableWhenDisabled
          analyticsId="canvas-preview-nav-next"
          analyticsCategory="canvas-attachment-panel"
          onClick={onNext}
          className="@max-[240px]:hidden"
        >
          <Icon name="IconChevronRightMedium" size={14} />
        </IconButton>
      </div>
    </PreviewHeaderPortal>
  );
}
