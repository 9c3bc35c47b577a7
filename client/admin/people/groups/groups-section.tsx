/*
 * Connects the list of groups with the dialogs and the deletion that its menus ask for. The state
 * says what is open: a flag for creating, and the group being edited or managed, where null means
 * closed. Callbacks from the list set it and the dialogs clear it, while deleting goes straight to
 * useDeleteGroup.
 */
import { useState } from "react";
import type { Group } from "@/api/types";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { Button } from "@/client/kit/buttons/button";
import { useLastShown } from "@/client/kit/overlays/use-last-shown";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { GroupDialog } from "./dialog/group-dialog";
import { GROUPS_CATEGORY } from "./groups-category";
import { GroupsList } from "./groups-list";
import { GroupMembersDialog } from "./members/group-members-dialog";
import { useDeleteGroup } from "./use-delete-group";

/** The groups with all that can be done with them. */
export function GroupsSection() {
  const isAdmin = useIsOrgAdmin();
  const [isCreating, setIsCreating] = useState(false);
  // Holds the group as it was in the row when chosen; a list read again later doesn't replace it.
  const [edited, setEdited] = useState<Group | null>(null);
  const [managed, setManaged] = useState<Group | null>(null);
  // Closing sets managed to null, yet the dialog still needs a group to draw, so the last one is
  // kept. Before the first is chosen there is none, and the dialog isn't rendered.
  const shownInMembers = useLastShown(managed);
  const deleteGroup = useDeleteGroup();
  return (
    <>
      <GroupsList
        headerAction={
          <DisabledReason reason={isAdmin ? null : "Only admins can create groups"} className="shrink-0">
            <Button
              size="compact"
              disabled={!isAdmin}
              onClick={() => setIsCreating(true)}
              analyticsId="create-group"
              analyticsCategory={GROUPS_CATEGORY}
            >
              New group
            </Button>
          </DisabledReason>
        }
        isAdmin={isAdmin}
        emptyMessage={isAdmin ? "No groups yet." : "No groups."}
        onManageMembers={setManaged}
        onEdit={setEdited}
        onDelete={(group) => void deleteGroup(group)}
        showRestrictionsLink
      />
      <GroupDialog open={isCreating} onOpenChange={setIsCreating} />
      <GroupDialog open={edited !== null} onOpenChange={() => setEdited(null)} group={useLastShown(edited)} />
      {shownInMembers && (
        <GroupMembersDialog
          open={managed !== null}
          onOpenChange={() => setManaged(null)}
          group={shownInMembers}
          editable={isAdmin && shownInMembers.members_mutable === true}
        />
      )}
    </>
  );
}
