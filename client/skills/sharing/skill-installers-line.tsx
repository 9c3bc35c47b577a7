/*
 * Draws the card line that tells who has a skill installed. A forced install gets one fixed
 * sentence, a skill without installs gets no line, and otherwise some faces stand beside a text.
 * The count comes from the skill itself while the faces come from the caller's map, so there can
 * be a text without faces while users are still loading.
 */
import type { Canvas, User } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { Icon } from "@/client/kit/icons/icon";
import { AvatarGroup } from "@/client/kit/people/avatar-group";
import { avatarGroupUser } from "@/client/kit/people/avatar-group-user";
import { SkillCardLine } from "@/client/skills/cards/skill-card";
import { installersText } from "./installers-text";

const MAX_FACES = 3;

export interface SkillInstallersLineProps {
  readonly skill: Canvas;
  /** Those who have installed any skill of the list, as far as they are loaded. */
  readonly usersById: ReadonlyMap<string, User>;
}

/** Who has a skill installed: some faces, and one name for all. */
export function SkillInstallersLine({ skill, usersById }: SkillInstallersLineProps) {
  const { user } = useSession();
  const { install_count: count = 0, installer_user_ids: ids = [], force_installed } = skill;
  if (force_installed) {
    return (
      <SkillCardLine icon={<Icon name="IconGroup2" size={14} />}>
        <span className="truncate">Everyone uses this skill</span>
      </SkillCardLine>
    );
  }
  // Covers a missing count too, which the destructuring above turned into 0.
  if (!count || count < 0) return null;
  // Ids without a loaded user drop out and the order stays: with ids a, b, c and only b and c
  // loaded, `users[0]` is b, and that is who the text receives.
  const users = ids.map((id) => usersById.get(id)).filter((installer) => installer !== undefined);
  return (
    <SkillCardLine>
      {users.length > 0 && (
        <AvatarGroup
          users={users.slice(0, MAX_FACES).map(avatarGroupUser)}
          maxDisplayed={MAX_FACES}
          size="md"
          className="relative z-1 shrink-0"
        />
      )}
      <span className="truncate">{installersText(count, users[0], user?.id)}</span>
    </SkillCardLine>
  );
}
