/*
 * Chooses between two card lines by the skill's permissions. Once a grant names the organization
 * or the public, the installers are shown; until then a lock is shown, with a share button for
 * those who may edit the skill. Both lines take the same props, so this one can stand wherever the
 * installers line does.
 */
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { SkillCardLine } from "@/client/skills/cards/skill-card";
import { SkillInstallersLine, type SkillInstallersLineProps } from "./skill-installers-line";
import { useShareSkillWithOrg } from "./use-share-skill-with-org";

/** Who uses a skill or, as long as only its people can open it, how to share it with everybody. */
export function SkillSharingLine({ skill, usersById }: SkillInstallersLineProps) {
  // Called before the early return below, since React needs the same hooks in every render.
  const { shareWithOrg, isSharing } = useShareSkillWithOrg(skill);
  // Without a permissions list this is undefined, which counts as not open and leads to the lock.
  const isOpenToMany = skill.permissions?.some(
    ({ grantee_type }) => grantee_type === "organization" || grantee_type === "public",
  );
  if (isOpenToMany) return <SkillInstallersLine skill={skill} usersById={usersById} />;
  return (
    <SkillCardLine icon={<Icon name="IconLock" size={14} />}>
      <span className="truncate">Private to you</span>
      {canEditCanvas(skill) && (
        <Tooltip content="Share this skill with your organization so that all members can use it">
          <Button
            variant="secondary"
            size="xs"
            disabled={isSharing}
            analyticsId="share-skill-with-org"
            analyticsCategory="skills"
            onClick={() => void shareWithOrg()}
            className="ml-auto h-5"
          >
            {isSharing ? "Sharing..." : "Share with organization"}
          </Button>
        </Tooltip>
      )}
    </SkillCardLine>
  );
}
