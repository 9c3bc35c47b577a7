/*
 * Draws the menu at the end of a member's row. On their own entry people get a link to their
 * profile settings; on others, admins can edit, change the role, disable and re-enable, and
 * everybody else finds the trigger disabled with the reason. Role and status changes go directly
 * to the change hook, but disabling asks first and editing opens a dialog beside the menu.
 */
import { useState } from "react";
import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { EditMemberDialog } from "./edit-member-dialog";
import { syncedAttributesOf } from "./synced-attributes";
import { useChangeMember } from "./use-change-member";

const CATEGORY = "org-members";

interface MemberProps {
  readonly member: User;
}

/** What people can do with their own entry, and admins with those of others. */
export function MemberActionsMenu({ member }: MemberProps) {
  const { user } = useSession();
  // Being oneself counts before being an admin: on their own entry admins get only the profile
  // link, so they can't demote or disable themselves from here.
  const isSelf = user?.id === member.id;
  const isAllowed = isSelf || isOrgAdmin(user);
  // Kept here and not in AdminItems, because the dialog stands outside the menu and must not
  // depend on the menu's content staying mounted.
  const [isEditing, setIsEditing] = useState(false);
  return (
    <>
      <DisabledReason reason={isAllowed ? null : "Only admins can change members"}>
        <DropdownMenu>
          <DropdownMenuTrigger
            size="iconXs"
            disabled={!isAllowed}
            aria-label={`Actions for ${userDisplayName(member)}`}
            analyticsId="member-actions"
            analyticsCategory={CATEGORY}
          >
            <Icon name="IconDotGrid1x3Horizontal" />
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            {isSelf ? (
              <DropdownMenuItem
                analyticsId="edit-own-profile"
                analyticsCategory={CATEGORY}
                render={
                  <AppLink unstyled to="/settings/account/profile">
                    Edit profile
                  </AppLink>
                }
              />
            ) : (
              <AdminItems member={member} onEdit={() => setIsEditing(true)} />
            )}
          </DropdownMenuContent>
        </DropdownMenu>
      </DisabledReason>
      <EditMemberDialog member={member} open={isEditing} onOpenChange={setIsEditing} />
    </>
  );
}

/** What the organisation's directory decides is left to it. */
function AdminItems({ member, onEdit }: MemberProps & { readonly onEdit: () => void }) {
  // Empty for a member whom the directory doesn't manage, and then no item is held back.
  const synced = syncedAttributesOf(member, useSession().user?.organization);
  const { showDestructiveAlert } = useAlert();
  const { change } = useChangeMember(member);
  // The list shows a change before the menu has faded.
  const [{ role, status }] = useState(member);
  // Follows the role remembered above, not the current one: after "Make admin" the item keeps its
  // text while the menu closes, though the member is already an admin in the list. A missing role
  // is treated like "member" and offers "Make admin".
  const newRole = role === "admin" ? "member" : "admin";
  // One attribute left to edit is enough. With only the name synced, the dialog opens with the
  // title alone.
  const canEdit = !synced.name || !synced.title;

  const askToDisable = async () => {
    const isConfirmed = await showDestructiveAlert(`Disable ${userDisplayName(member)}?`, {
      description: "They lose access at once. What they created stays.",
      confirmLabel: "Disable",
    });
    // Any other outcome leaves the member as they are.
    if (isConfirmed) change({ status: "disabled" });
  };
  // Disabling and re-enabling don't depend on synced attributes, so one of them is there in every
  // case. The separator needs an item above it and is left out when both editing and the role are
  // synced.
  return (
    <>
      {canEdit && (
        <DropdownMenuItem onSelect={onEdit} analyticsId="edit-member" analyticsCategory={CATEGORY}>
          Edit...
        </DropdownMenuItem>
      )}
      {!synced.role && (
        <DropdownMenuItem
          onSelect={() => change({ role: newRole })}
          analyticsId="change-member-role"
          analyticsCategory={CATEGORY}
        >
          {newRole === "admin" ? "Make admin" : "Make member"}
        </DropdownMenuItem>
      )}
      {(canEdit || !synced.role) && <DropdownMenuSeparator />}
      {status === "disabled" ? (
        <DropdownMenuItem
          onSelect={() => change({ status: "active" })}
          analyticsId="enable-member"
          analyticsCategory={CATEGORY}
        >
          Re-enable
        </DropdownMenuItem>
      ) : (
        <DropdownMenuItem
          variant="danger"
          onSelect={() => void askToDisable()}
          analyticsId="disable-member"
          analyticsCategory={CATEGORY}
        >
          Disable...
        </DropdownMenuItem>
      )}
    </>
  );
}
