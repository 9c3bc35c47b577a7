/*
 * Sums up who can open a canvas, either as the single word "Private" or as faces followed by marks
 * for wider access. The check for privacy comes first, because a lone creator would otherwise
 * appear as an ordinary face.
 */
import type { User } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ParticipantAvatars } from "./participant-avatars";

/** Who gets into a canvas: some by name, others as members of something. */
export interface CanvasAccessSummary {
  readonly users: readonly User[];
  readonly hasOrganizationAccess: boolean;
  readonly hasPublicAccess: boolean;
  /**
   * Has no mark of its own; it only keeps the canvas from being called private.
   */
  readonly hasCalendarGuestAccess: boolean;
}

interface AccessSummaryBadgesProps {
  readonly accessSummary: CanvasAccessSummary;
  readonly creatorId: string | undefined;
}

/** Who gets into the notes of a meeting. */
export function AccessSummaryBadges({ accessSummary, creatorId }: AccessSummaryBadgesProps) {
  if (isPrivate(accessSummary, creatorId)) {
    return <span className="text-muted-foreground text-sm">Private</span>;
  }
  const { users, hasOrganizationAccess, hasPublicAccess } = accessSummary;
  return (
    <span className="inline-flex items-center gap-1.5">
      <ParticipantAvatars participants={users} />
      {hasOrganizationAccess && <AccessMark icon="IconBuilding" label="Shared with your organization" />}
      {hasPublicAccess && <AccessMark icon="IconGlobus" label="Anyone with the link" />}
    </span>
  );
}

/**
 * Private means that the creator is the one user listed and no wider access exists. An empty list
 * doesn't count, nor does a single user who isn't the creator.
 */
function isPrivate(summary: CanvasAccessSummary, creatorId: string | undefined): boolean {
  const { users, hasOrganizationAccess, hasPublicAccess, hasCalendarGuestAccess } = summary;
  if (hasOrganizationAccess || hasPublicAccess || hasCalendarGuestAccess) return false;
  return users.length === 1 && users[0]?.id === creatorId;
}

/**
 * The icon carries no text, so the label serves both the tooltip and screen readers.
 */
function AccessMark({ icon, label }: { readonly icon: IconName; readonly label: string }) {
  return (
    <Tooltip content={label}>
      <span role="img" aria-label={label} className="inline-flex text-icon-stroke">
        <Icon name={icon} size={14} />
      </span>
    </Tooltip>
  );
}
