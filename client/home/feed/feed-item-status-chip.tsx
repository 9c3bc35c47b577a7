/*
 * Shows "Started" or "Done" for a finding, as a link when a chat exists and as plain text
 * otherwise. The same content goes into both, and a tooltip around it names the starter where an
 * avatar is shown.
 */
import type { FeedItem } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { AppLink } from "@/client/kit/basics/app-link";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface FeedItemStatusChipProps {
  readonly item: FeedItem;
  /** "you", or the name of whoever started it. */
  readonly starterLabel: string | undefined;
}

const CLASSES = "flex shrink-0 items-center gap-1.5 px-2 text-secondary-foreground text-sm";

/** Says what became of a finding, and leads to the chat about it. */
export function FeedItemStatusChip({ item, starterLabel }: FeedItemStatusChipProps) {
  const { started_by_user: starter, started_canvas_id: canvasId, space_key, status } = item;
  // Needs a space and a starter; whether the starter is the person themselves isn't asked, so
  // their own start in a space gets the avatar too. The tooltip is off without it, so it never
  // opens with a missing starter.
  const isOthersBusiness = space_key && starter;
  const content = (
    <>
      {isOthersBusiness && (
        <UserAvatar
          size="sm"
          alt=""
          src={starter.profile_picture_url}
          fullName={userDisplayName(starter)}
          fallbackColorKey={starter.id}
        />
      )}
      <span>{status === "done" ? "Done" : "Started"}</span>
      {isOthersBusiness && <span className="sr-only"> by {starterLabel}</span>}
      {canvasId && <span aria-hidden>→</span>}
    </>
  );
  // The link stops its click from bubbling, so that it doesn't reach handlers of the elements
  // around it, such as the row's.
  return (
    <Tooltip content={`Started by ${starterLabel}`} side="top" disabled={!isOthersBusiness}>
      {canvasId ? (
        <AppLink
          unstyled
          to="/m/$canvasId"
          params={{ canvasId }}
          className={`${CLASSES} rounded-md hover:text-foreground`}
          analyticsId="feed-started-conversation"
          analyticsCategory="feed"
          onClick={(event) => event.stopPropagation()}
        >
          {content}
        </AppLink>
      ) : (
        <span className={CLASSES}>{content}</span>
      )}
    </Tooltip>
  );
}
