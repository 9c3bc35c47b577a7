/*
 * Offers a grid of emoji buttons, the viewer's frequent ones first and usual ones after them. The
 * list comes from a query, while the pressed and disabled looks come from the reaction state
 * passed in. A click only reports its emoji through `onSelect`, and the parent makes the change.
 */
import { useApiQuery } from "@/client/core/api/queries";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { emojiName, shownFrequentEmoji } from "./frequent-emoji";
import type { ReactionState } from "./use-message-reactions";

interface FrequentEmojiRowProps {
  readonly state: ReactionState;
  readonly onSelect: (emoji: string) => void;
}

/** The emoji that the viewer is most likely to look for. */
export function FrequentEmojiRow({ state, onSelect }: FrequentEmojiRowProps) {
  // With "always", a new mount asks again even if the cached list still counts as fresh. Until the
  // first answer, or after a failed one, the empty list below yields the 16 default emoji, two
  // rows of eight.
  const { data: answer } = useApiQuery("get", "/users/me/frequent_emoji", {}, { refetchOnMount: "always" });
  // Only the viewer's own reaction presses a button; an emoji that others alone have chosen stays
  // unpressed.
  const isActive = (emoji: string) => state.entries.some((entry) => entry.emoji === emoji && entry.active);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset brings a frame and a legend of its own.
    <div role="group" aria-label="Frequently used reactions" className="shrink-0 px-1.5 pb-1">
      <div className="px-1.5 pt-3 pb-1.5 text-secondary-foreground text-xs leading-none">Frequently used</div>
      <div className="grid grid-cols-[repeat(8,28px)]">
        {shownFrequentEmoji(answer?.data ?? []).map((emoji) => (
          <Button
            key={emoji}
            variant="ghost"
            size="fitContent"
            aria-label={emojiName(emoji) ?? emoji}
            title={emojiName(emoji)}
            aria-pressed={isActive(emoji)}
            disabled={state.isPending}
            analyticsId={null}
            onClick={() => onSelect(emoji)}
            className={cn("size-7 font-normal text-base", isActive(emoji) && "bg-main-100")}
          >
            {emoji}
          </Button>
        ))}
      </div>
    </div>
  );
}
