/*
 * Draws the reaction pills, each in a tooltip that names the people behind it. The ids from all
 * entries are gathered for a single lookup, and the tooltips share the resulting map.
 * `describeReactors` then turns the ids of one entry into words, and `canRemove` decides whether
 * the hint about removing is added.
 */
import type { ReactElement } from "react";
import type { User } from "@/api/types";
import { useUsersByIds } from "@/client/core/queries/users";
import { useSession } from "@/client/core/session/session";
import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ReactionPill } from "./reaction-pill";
import { canRemove } from "./reaction-pills";
import { ASSISTANT_REACTOR_ID, describeReactors, type ReactionEntry } from "./reactions";
import type { ReactionState } from "./use-message-reactions";

interface ReactionPillsWithReactorsProps {
  readonly state: ReactionState;
  readonly entries: readonly ReactionEntry[];
  readonly className?: string;
}

/** The reactions to a message; resting on one tells whose it is. */
export function ReactionPillsWithReactors({ state, entries, className }: ReactionPillsWithReactorsProps) {
  const currentUserId = useSession().user?.id ?? "";
  // The viewer and the assistant are left out because `describeReactors` calls them "You" and
  // "Korvel" without a user record. An id can occur here several times, as one person may have
  // chosen several emoji.
  const { usersById } = useUsersByIds(
    entries
      .flatMap(({ reactorIds }) => reactorIds)
      .filter((id) => id !== currentUserId && id !== ASSISTANT_REACTOR_ID),
  );
  return (
    <div className={cn("flex flex-wrap gap-1", className)}>
      {entries.map((entry) => (
        <ReactorTooltip
          key={entry.emoji}
          emoji={entry.emoji}
          reactorIds={entry.reactorIds}
          currentUserId={currentUserId}
          usersById={usersById}
          canRemove={canRemove(state, entry)}
        >
          <ReactionPill state={state} emoji={entry.emoji} count={entry.count} active={entry.active} />
        </ReactorTooltip>
      ))}
    </div>
  );
}

interface ReactorTooltipProps {
  readonly emoji: string;
  readonly reactorIds: readonly string[];
  readonly currentUserId: string;
  /**
   * May lack some of the ids, for instance while users are loading. Such people are counted, not
   * named: the viewer, a known Ana and two unknown ids give "You, Ana, and 2 others".
   */
  readonly usersById: ReadonlyMap<string, User>;
  readonly canRemove: boolean;
  readonly children: ReactElement;
}

/**
 * Takes `canRemove` under another name so that it doesn't shadow the imported function. The large
 * emoji is hidden from screen readers, since the sentence below it ends with the same emoji.
 */
function ReactorTooltip({
  emoji,
  reactorIds,
  currentUserId,
  usersById,
  canRemove: isRemovable,
  children,
}: ReactorTooltipProps) {
  const reactors = describeReactors(reactorIds, currentUserId, usersById);
  return (
    <Tooltip
      side="top"
      className="max-w-[320px] px-3 py-2 text-center"
      content={
        <>
          <span aria-hidden className="block text-[48px] leading-tight">
            {emoji}
          </span>
          {reactors}
          {isRemovable && " (click to remove)"} reacted with {emoji}
        </>
      }
    >
      {children}
    </Tooltip>
  );
}
