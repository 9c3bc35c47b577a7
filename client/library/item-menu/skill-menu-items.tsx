/*
 * Offers the install and uninstall entries for a skill, depending on the user's role and on
 * whether the skill is forced on everyone. Changes that concern all users go through the dialog
 * from useAskForAllUsers; a personal uninstall runs directly and reports failure in a toast.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { lateModule } from "@/client/kit/late-module";
import { AdminBadge } from "@/client/things/sharing/for-all-users/admin-badge";
import { useAskForAllUsers } from "@/client/things/sharing/for-all-users/for-all-users-dialog-host";
import { isSkillInstalled } from "@/client/things/skill/skill";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";

/**
 * The import sits inside a function, so the code that changes skills is not loaded along with the
 * menu; uninstall waits for it.
 */
const actions = lateModule(() => import("@/client/things/skill/change-skills"));

interface SkillMenuItemProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
}

/** Who has a skill: admins decide it for everybody, the others for themselves. */
export function SkillMenuItems(props: SkillMenuItemProps) {
  const isAdmin = useIsOrgAdmin();
  const { canvas } = props;
  // A missing flag counts as not forced.
  const isForced = canvas.force_installed === true;
  // An admin with an installed, unforced skill sees both entries; once it is forced, only
  // uninstall remains. Anyone else sees uninstall for an installed, unforced skill and nothing for
  // a forced one.
  return (
    <>
      {isAdmin && !isForced && <InstallForAllUsersMenuItem {...props} />}
      {isSkillInstalled(canvas) && (isAdmin || !isForced) && <UninstallSkillMenuItem {...props} />}
    </>
  );
}

function InstallForAllUsersMenuItem({ canvas, type }: SkillMenuItemProps) {
  const ask = useAskForAllUsers();
  return (
    <ItemMenuItem
      type={type}
      analyticsId="canvas-actions-force-install-skill"
      analyticsCategory="skills"
      onClick={() => ask({ skill: canvas, kind: "install" })}
    >
      <Icon name="IconPeopleAdd" />
      Install for all users
      <AdminBadge />
    </ItemMenuItem>
  );
}

function UninstallSkillMenuItem({ canvas, type }: SkillMenuItemProps) {
  const queryClient = useQueryClient();
  const ask = useAskForAllUsers();
  const uninstall = async () => {
    try {
      // Loaded inside the try, so a failed download of the module shows a toast just like a failed
      // uninstall.
      const { uninstallSkills } = await actions.load();
      await uninstallSkills(queryClient, [canvas]);
    } catch (error) {
      showErrorToast(error);
    }
  };
  return (
    <ItemMenuItem
      type={type}
      variant="danger"
      analyticsId="canvas-actions-uninstall-skill"
      analyticsCategory="skills"
      onClick={() => (canvas.force_installed ? ask({ skill: canvas, kind: "uninstall" }) : void uninstall())}
    >
      <Icon name="IconTrashCan" />
      Uninstall skill
    </ItemMenuItem>
  );
}
