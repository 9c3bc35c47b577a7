/*
 * Draws one submitted version with its status, dates, people, audience and access grant, all taken
 * from the publication and its snapshot. Names are looked up in the map that the list loads once
 * for its rows. Two parts depend on more than the publication: the note on an older version that
 * is still live needs the place in the list, and the button to withdraw needs the person who is
 * signed in.
 */
import type { AgentTemplatePublication, PublicationStatus, User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { capitalize } from "@/client/core/format/words";
import { useSession } from "@/client/core/session/session";
import { Badge } from "@/client/kit/basics/badge";
import type { BadgeVariantProps } from "@/client/kit/buttons/badge-variants";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { summarizeAudience } from "@/client/things/publication/audience/audience";
import { PUBLISHING_CATEGORY } from "@/client/things/publication/publishing-category";
import { useTimeLabel } from "@/client/things/publication/use-time-label";

/**
 * The Record type asks for a variant for each status, so a status that is added to the API type
 * fails the type check until it gets one here.
 */
const STATUS_VARIANTS: Readonly<Record<PublicationStatus, BadgeVariantProps["variant"]>> = {
  pending: "default",
  approved: "success",
  rejected: "destructive",
  withdrawn: "ghost",
  superseded: "ghost",
  unpublished: "ghost",
};

interface PublicationHistoryItemProps {
  readonly publication: AgentTemplatePublication;
  /** Its place in the history: the newest is 0. */
  readonly index: number;
  /**
   * The same for the whole list, and not necessarily the version in this row.
   */
  readonly latestApproved: AgentTemplatePublication | null;
  readonly usersById: ReadonlyMap<string, User>;
  /**
   * Asks for the withdrawal. The list opens a dialog to confirm it, and the status here changes
   * when the history is loaded again.
   */
  readonly onWithdraw: () => void;
}

/** What was submitted once, and what became of it. Draws an `li`. */
export function PublicationHistoryItem({
  publication,
  index,
  latestApproved,
  usersById,
  onWithdraw,
}: PublicationHistoryItemProps) {
  const { user } = useSession();
  const { version, status, created_by_user_id, created_at, decided_at, decision_reason, snapshot } =
    publication;
  const timeLabel = useTimeLabel();
  // Shows the bare id while the person isn't loaded, can't be found or has no name to display.
  const nameOf = (id: string) => {
    const known = usersById.get(id);
    return (known && userDisplayName(known)) || id;
  };
  // A decision can come without a reviewer. The line then gives the time and leaves out the name.
  const reviewerId = publication.decided_by_user_id;
  // Set for the newest version alone, so that the note appears once. With version 5 pending in
  // first place and version 3 the latest approved, it is 3. For a rejected version 4 in second
  // place it stays undefined, and likewise when 5 is approved itself.
  const olderLiveVersion =
    index === 0 && status !== "approved" && latestApproved && latestApproved.version < version
      ? latestApproved.version
      : undefined;
  return (
    <li className="flex flex-col gap-1 border-border border-t py-3 text-secondary-foreground text-sm first:border-t-0 first:pt-0 last:pb-0">
      <div className="flex items-center gap-2">
        <h3 className="font-medium text-foreground">Version {version}</h3>
        <Badge size="sm" variant={STATUS_VARIANTS[status]}>
          {capitalize(status)}
        </Badge>
        <time dateTime={created_at} className="ml-auto text-xs tabular-nums">
          {timeLabel(created_at)}
        </time>
      </div>
      <p>Submitted by {nameOf(created_by_user_id)}</p>
      {decided_at && (
        <p>
          Decision {timeLabel(decided_at)}
          {reviewerId && ` by ${nameOf(reviewerId)}`}
        </p>
      )}
      <p>Audience: {summarizeAudience(snapshot.audience)}</p>
      <p>Access grant: {snapshot.grants_user_access ? "May grant installer access" : "Restriction only"}</p>
      {decision_reason && <p className="whitespace-pre-line wrap-anywhere">Reason: {decision_reason}</p>}
      {olderLiveVersion !== undefined && (
        <p className="flex items-center gap-1.5 text-warning-subtle-foreground">
          <Icon name="IconTriangleExclamation" className="shrink-0" />
          Approved version {olderLiveVersion} remains live while this version is not approved.
        </p>
      )}
      {status === "pending" && created_by_user_id === user?.id && (
        <Button
          variant="ghost"
          size="xs"
          className="-ml-2 self-start"
          analyticsId="withdraw-agent-template-publication"
          analyticsCategory={PUBLISHING_CATEGORY}
          onClick={onWithdraw}
        >
          Withdraw
        </Button>
      )}
    </li>
  );
}
