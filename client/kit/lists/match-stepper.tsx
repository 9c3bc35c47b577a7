import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";

interface MatchStepperProps {
  readonly count: number;
  /** Of the match that the search stands at, from 1. */
  readonly position: number;
  readonly onStep: (direction: 1 | -1) => void;
  /** Nothing is searched for yet: the count keeps its place. */
  readonly isIdle?: boolean;
}

/** How many places a search has found, and the buttons that lead from one to the next. */
export function MatchStepper({ count, position, onStep, isIdle = false }: MatchStepperProps) {
  return (
    <>
      <output className="min-w-16 whitespace-nowrap text-center text-muted-foreground text-xs tabular-nums">
        {!isIdle && (count > 0 ? `${position} of ${count}` : "No results")}
      </output>
      <IconButton
        label="Previous match"
        size="iconXs"
        keyboardBinding={getShortcutBinding("searchPreviousMatch")}
        analyticsId="search-previous-match"
        disabled={count === 0}
        onClick={() => onStep(-1)}
      >
        <Icon name="IconChevronTop" />
      </IconButton>
      <IconButton
        label="Next match"
        size="iconXs"
        keyboardBinding={getShortcutBinding("searchNextMatch")}
        analyticsId="search-next-match"
        disabled={count === 0}
        onClick={() => onStep(1)}
      >
        <Icon name="IconChevronBottom" />
      </IconButton>
    </>
  );
}
