/*
 * Lists the grants that were picked but not saved yet, each with a choice of level. Users, groups
 * and admins go to shared row components, while the organisation and the invitations are drawn
 * here. Each change of level leaves through onChange as a function that turns one staged list into
 * the next.
 */
import type { CanvasPermission } from "@/api/types";
import { useOrganizationName } from "@/client/core/session/use-organization-name";
import { EntryLevel } from "@/client/things/sharing/grants/grant-lists";
import { GrantRow, GrantRowList } from "@/client/things/sharing/grants/grant-row";
import {
  setAdminsGrant,
  setGroupGrant,
  setInvitationGrant,
  setOrganizationGrant,
  setUserGrant,
} from "@/client/things/sharing/model/grants";
import { AdminsGrantRows, GroupGrantRows, UserGrantRows } from "./canvas-grant-rows";
import { READ_OR_WRITE, SHARE_CATEGORY } from "./canvas-levels";

type Permissions = readonly CanvasPermission[];

interface StagedGrantRowsProps {
  readonly permissions: Permissions;
  /** Invitations are e-mailed. */
  readonly notify: boolean;
  /**
   * Takes a function rather than a finished list, so the caller can apply a change to the list as
   * it is by then, not as this render saw it.
   */
  readonly onChange: (change: (staged: Permissions) => Permissions) => void;
}

/** Who was picked and has no access yet. */
export function StagedGrantRows({ permissions, notify, onChange }: StagedGrantRowsProps) {
  const organization = useOrganizationName();
  // The shared rows expect a canvas, of which only the permissions are filled in here. The spread
  // makes a mutable array out of the readonly one; the entries stay the same objects.
  const canvas = { permissions: [...permissions] };
  return (
    <GrantRowList aria-label="People to add" className="flex flex-col">
      <UserGrantRows
        canvas={canvas}
        updateUserPermission={(id, level) => onChange((staged) => setUserGrant(staged, id, level))}
      />
      <GroupGrantRows
        canvas={canvas}
        updateGroupPermission={(id, level) => onChange((staged) => setGroupGrant(staged, id, level))}
      />
      <AdminsGrantRows
        canvas={canvas}
        updateAdminsPermission={(level) => onChange((staged) => setAdminsGrant(staged, level))}
      />
      {permissions.map((entry) => {
        const { grantee_type, email } = entry;
        if (grantee_type === "organization") {
          return (
            <GrantRow key="organization" icon="IconBuilding" name={`Everyone in ${organization}`}>
              <EntryLevel
                entry={entry}
                levels={READ_OR_WRITE}
                update={(level) => onChange((staged) => setOrganizationGrant(staged, level))}
                analyticsId="org"
                analyticsCategory={SHARE_CATEGORY}
              />
            </GrantRow>
          );
        }
        // Other kinds give no row here. An invitation without an address is skipped too, as the
        // address is its key, its name and what setInvitationGrant finds it by.
        if (grantee_type !== "pending_invitation" || !email) return null;
        return (
          <GrantRow
            key={email}
            icon="IconPeopleAdd"
            name={email}
            detail={notify ? "Invitation will be sent" : "Invitation can be sent later"}
          >
            <EntryLevel
              entry={entry}
              levels={READ_OR_WRITE}
              update={(level) => onChange((staged) => setInvitationGrant(staged, email, level))}
              analyticsId="pending-invitation"
              analyticsCategory={SHARE_CATEGORY}
            />
          </GrantRow>
        );
      })}
    </GrantRowList>
  );
}
