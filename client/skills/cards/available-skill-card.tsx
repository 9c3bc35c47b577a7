/*
 * Shows a skill as a card whose footer depends on whether it is installed and on what the user may
 * do. An installed skill gets a disabled button, and others get `InstallControl`, which is a plain
 * button or, when installing for everybody is possible, a menu with both choices. The card holds
 * no state: the parent passes the progress in and receives the skill back through the callbacks.
 */
import type { Canvas } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import {
  SkillInstallersLine,
  type SkillInstallersLineProps,
} from "@/client/skills/sharing/skill-installers-line";
import { SkillUsageLine } from "@/client/skills/sharing/skill-usage-line";
import { AdminBadge } from "@/client/things/sharing/for-all-users/admin-badge";
import { isSkillInstalled, skillDescription } from "@/client/things/skill/skill";
import { SkillCanvasCard, skillTitle } from "./skill-canvas-card";

interface AvailableSkillCardProps extends SkillInstallersLineProps {
  /**
   * Locks the install control and changes its label. It has no effect once the skill counts as
   * installed.
   */
  readonly isInstalling: boolean;
  readonly onInstall: (skill: Canvas) => void;
  /** Installs it for everybody, once the user has confirmed that. Given to admins only. */
  readonly onForceInstall?: ((skill: Canvas) => void) | undefined;
  readonly className?: string;
}

/** A skill of the organisation, to read and to install. */
export function AvailableSkillCard({
  skill,
  usersById,
  isInstalling,
  onInstall,
  onForceInstall,
  className,
}: AvailableSkillCardProps) {
  // `InstallControl` knows nothing of the skill, so the callbacks are bound to it here.
  // `onForceInstall` is wrapped only if it was given: a wrapper made regardless would always be
  // truthy, and every user would see the menu with the choice for all users.
  return (
    <SkillCanvasCard
      skill={skill}
      analyticsId="view-available-skill"
      className={className}
      description={skillDescription(skill)}
      meta={
        <>
          <SkillUsageLine skill={skill} />
          <SkillInstallersLine skill={skill} usersById={usersById} />
        </>
      }
      footer={
        isSkillInstalled(skill) ? (
          <Button
            variant="outline"
            size="compact"
            disabled
            aria-label={`${skillTitle(skill)} installed`}
            analyticsId="available-skill-installed"
            analyticsCategory="skills"
          >
            <Icon name="IconCheckmark2" size={14} />
            Installed
          </Button>
        ) : (
          <InstallControl
            isInstalling={isInstalling}
            onInstall={() => onInstall(skill)}
            onForceInstall={onForceInstall && (() => onForceInstall(skill))}
          />
        )
      }
    />
  );
}

interface InstallControlProps {
  readonly isInstalling: boolean;
  readonly onInstall: () => void;
  /**
   * The property must be passed even when it is undefined, so a caller cannot leave it out by
   * oversight.
   */
  readonly onForceInstall: (() => void) | undefined;
}

function InstallControl({ isInstalling, onInstall, onForceInstall }: InstallControlProps) {
  // The presence of the callback is the only sign that the user may install for everybody. No role
  // is checked here.
  if (!onForceInstall) {
    return (
      <Button
        variant="secondary"
        size="compact"
        disabled={isInstalling}
        analyticsId="install-available-skill"
        analyticsCategory="skills"
        onClick={onInstall}
      >
        {isInstalling ? "Installing..." : "Install for you"}
      </Button>
    );
  }
  // The trigger takes the analytics id of the plain button, though it only opens the menu. The two
  // items have ids of their own, which tell the choices apart. While an installation runs, the
  // trigger is disabled and loses its chevron, so neither choice can be opened from it.
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        variant="secondary"
        size="compact"
        disabled={isInstalling}
        analyticsId="install-available-skill"
        analyticsCategory="skills"
      >
        {isInstalling ? "Installing..." : "Install"}
        {!isInstalling && <Icon name="IconChevronDownSmall" size={12} className="text-icon-stroke" />}
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuItem
          analyticsId="install-available-skill-for-self"
          analyticsCategory="skills"
          onClick={onInstall}
        >
          Just for you
        </DropdownMenuItem>
        <DropdownMenuItem
          analyticsId="install-available-skill-for-org"
          analyticsCategory="skills"
          onClick={onForceInstall}
        >
          Install for all users
          <AdminBadge />
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
