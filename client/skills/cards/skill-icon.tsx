/*
 * Draws what stands on a skill's tile, as a fragment without a box of its own. The face is
 * positioned absolutely, so it needs the relative SkillTile around it to land at the lower right
 * corner.
 */
import type { Canvas } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { avatarRing } from "@/client/kit/people/avatar-group-user";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { UserHoverCardForUser } from "@/client/kit/people/user-hover-card";
import { renderCanvasCustomIcon } from "@/client/library/icons/canvas-icon";
import { getSkillInitials } from "@/client/things/skill/skill-name";

interface SkillIconProps {
  readonly title: string;
  readonly skill: Canvas;
}

/** What stands on a skill's tile: its own icon or initials, and at the corner the face of whoever added it. */
export function SkillIcon({ title, skill }: SkillIconProps) {
  const { creator } = skill;
  // Initials step in only when the custom icon is null or undefined, and are hidden from screen
  // readers because the title beside them already gives the name. Without a creator there is
  // neither a face nor a hover card.
  return (
    <>
      {renderCanvasCustomIcon(skill, "md") ?? <span aria-hidden>{getSkillInitials(title)}</span>}
      {creator && (
        <UserHoverCardForUser
          user={creator}
          prefixContent={
            <p className="border-border border-b px-3 py-2 text-secondary-foreground text-xs">Added by</p>
          }
        >
          <UserAvatar
            size="sm"
            src={creator.profile_picture_url}
            fullName={userDisplayName(creator)}
            alt=""
            fallbackColorKey={creator.id}
            className="absolute -right-1.5 -bottom-1.5 z-1"
            style={avatarRing("var(--color-card)")}
          />
        </UserHoverCardForUser>
      )}
    </>
  );
}
