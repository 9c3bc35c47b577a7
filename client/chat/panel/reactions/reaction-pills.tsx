/*
 * Draws the reaction pills with tooltips that give numbers instead of names, so no users need to
 * be looked up. It also holds the rule for when a click removes an emoji entirely, which the
 * variant with names uses too.
 */
import { pluralize } from "@/client/core/format/words";
import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ReactionPill } from "./reaction-pill";
import type { ReactionEntry } from "./reactions";
import type { ReactionState } from "./use-message-reactions";

interface ReactionPillsProps {
  readonly state: ReactionState;
  readonly className?: string;
}

/** The reactions to a message, without the names of those who reacted. */
export function ReactionPills({ state, className }: ReactionPillsProps) {
  return (
    <div className={cn("flex flex-wrap gap-1", className)}>
      {state.entries.map((entry) => (
        <Tooltip key={entry.emoji} side="top" content={reactionSummary(entry, canRemove(state, entry))}>
          <ReactionPill state={state} emoji={entry.emoji} count={entry.count} active={entry.active} />
        </Tooltip>
      ))}
    </div>
  );
}

/** A click would take the emoji away altogether. */
export function canRemove({ canReact, isPending }: ReactionState, { active, count }: ReactionEntry): boolean {
  // Being active with a count of 1 means that the viewer is the only one. At a count of 2, a click
  // would leave the other person's reaction in place.
  return canReact && !isPending && active && count === 1;
}

function reactionSummary({ emoji, count, active, byKorvel }: ReactionEntry, isRemovable: boolean): string {
  // The flags count as 0 or 1 and stem from the same ids as `count`. A count of 4 with both set
  // leaves 2, read as "You and Korvel and 2 others"; a count of 3 with neither gives "3 people".
  const others = count - Number(active) - Number(byKorvel);
  const who = [
    ...(active ? ["You"] : []),
    ...(byKorvel ? ["Korvel"] : []),
    ...(others > 0 ? [`${others} ${active || byKorvel ? pluralize("other", others) : people(others)}`] : []),
  ];
  return `${who.join(" and ")}${isRemovable ? " (click to remove)" : ""} reacted with ${emoji}`;
}

function people(count: number): string {
  return count === 1 ? "person" : "people";
}
