/*
 * Draws the menu of actions for one group and hands that group to the callback of the chosen item;
 * nothing is changed here. What is offered depends on whether the viewer is an admin and whether
 * the group's members can be changed. The members item is there for everybody, Edit needs an
 * admin, and Delete needs both. The restrictions link depends on its own flag alone.
 */
import type { Group } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { GROUPS_CATEGORY } from "./groups-category";

export interface GroupActionsProps {
  readonly group: Group;
  readonly isAdmin: boolean;
  /**
   * Called for people who may only look as well, since just the label of the item differs. The
   * receiver has to work out for itself whether members can be edited.
   */
  readonly onManageMembers: (group: Group) => void;
  readonly onEdit: (group: Group) => void;
  readonly onDelete: (group: Group) => void;
  readonly showRestrictionsLink?: boolean;
}

/** What somebody may do with a group. */
export function GroupActionsMenu({
  group,
  isAdmin,
  onManageMembers,
  onEdit,
  onDelete,
  showRestrictionsLink = false,
}: GroupActionsProps) {
  // Compared with true, so a group without members_mutable counts as fixed. It settles both the
  // label of the first item and the presence of Delete: for a group with false, an admin gets
  // "View members" and "Edit" but no "Delete".
  const canChangeMembers = isAdmin && group.members_mutable === true;
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        size="iconXs"
        aria-label={`Actions for ${group.name}`}
        analyticsId="group-actions"
        analyticsCategory={GROUPS_CATEGORY}
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem
          onSelect={() => onManageMembers(group)}
          analyticsId="manage-group-members"
          analyticsCategory={GROUPS_CATEGORY}
        >
          {canChangeMembers ? "Manage members" : "View members"}
        </DropdownMenuItem>
        {showRestrictionsLink && (
          <DropdownMenuItem
            analyticsId="edit-group-restrictions"
            analyticsCategory={GROUPS_CATEGORY}
            render={
              <AppLink
                unstyled
                to="/settings/org/restrictions"
                search={{ groupId: group.id }}
                analyticsId="edit-group-restrictions-link"
                analyticsCategory={GROUPS_CATEGORY}
              >
                Edit restrictions
              </AppLink>
            }
          />
        )}
        {isAdmin && (
          <DropdownMenuItem
            onSelect={() => onEdit(group)}
            analyticsId="edit-group"
            analyticsCategory={GROUPS_CATEGORY}
          >
            Edit
          </DropdownMenuItem>
        )}
        {canChangeMembers && (
          <>
            <DropdownMenuSeparator />
            <DropdownMenuItem
              variant="danger"
              onSelect={() => onDelete(group)}
              analyticsId="delete-group"
              analyticsCategory={GROUPS_CATEGORY}
            >
              Delete
            </DropdownMenuItem>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
