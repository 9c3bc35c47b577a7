import { type ReactNode, useEffect, useId, useState } from "react";
import type { CanvasPermission, PermissionLevel, User } from "@/api/types";
import { type GrantChange, grantUpdaters } from "@/client/things/sharing/model/grant-requests";
import { findOrganizationGrant, type PermissionLevelsByGrantee } from "@/client/things/sharing/model/grants";
import { createSaveLine, type SaveGrants } from "@/client/things/sharing/model/save-line";
import { AdminsGrantList, GroupGrantList, UserGrantList } from "./grant-lists";
import { GrantRowList } from "./grant-row";
import { GranteePicker, type GranteeSelection } from "./grantee-picker";
import { OrganizationGrantSelect } from "./organization-grant-select";
import { PermissionLevelsHiddenContext } from "./permission-level";

interface ShareGrantsContentProps {
  readonly permissions: readonly CanvasPermission[];
  readonly levels: PermissionLevelsByGrantee;
  /** Shows only who has access. */
  readonly hideLevels?: boolean;
  /** What somebody gets who is added. */
  readonly defaultLevel: PermissionLevel;
  /** Saves the whole list, and rejects after telling the user when that fails. Without it the list is only read. */
  readonly replace?: SaveGrants | undefined;
  /** In place of `replace`, for callers who save single changes in an order of their own. */
  readonly onGrantChange?: ((change: GrantChange) => unknown) | undefined;
  /** What is shared, inside a sentence: "folder". */
  readonly entityLabel: string;
  readonly analyticsCategory: string;
  readonly privateLabel?: string;
  readonly listTitle?: string;
  readonly listDescription?: ReactNode;
  readonly onNavigateToUserProfile?: () => void;
  /** A further control on every person's row. */
  readonly userAction?: (user: User) => ReactNode;
  /** Access can be taken away, not given. */
  readonly removeOnly?: boolean;
}

/** Shows who has access and saves each change at once. */
export function ShareGrantsContent({
  permissions,
  levels,
  hideLevels = false,
  defaultLevel,
  replace,
  onGrantChange,
  entityLabel,
  analyticsCategory,
  privateLabel,
  listTitle = "Who has access",
  listDescription,
  onNavigateToUserProfile,
  userAction,
  removeOnly = false,
}: ShareGrantsContentProps) {
  const titleId = useId();
  const ownUpdaters = useGrantUpdaters(permissions, replace);
  const updaters = onGrantChange ? grantUpdaters(onGrantChange) : ownUpdaters;
  const canLetOrganizationIn = !removeOnly || findOrganizationGrant(permissions) !== undefined;
  const add = (selection: GranteeSelection) => {
    if (selection.grantee_type === "admins") return updaters?.updateAdminsPermission(defaultLevel);
    if (selection.grantee_type === "group") {
      return updaters?.updateGroupPermission(selection.group.id, defaultLevel);
    }
    return updaters?.updateUserPermission(selection.user.id, defaultLevel);
  };
  const common = { permissions, analyticsCategory };

  return (
    <PermissionLevelsHiddenContext value={hideLevels}>
      <div className="flex flex-col gap-4">
        {updaters && !removeOnly && <GranteePicker permissions={permissions} onSelect={add} />}
        <div className="flex flex-col">
          <h3 id={titleId} className="font-medium text-sm">
            {listTitle}
          </h3>
          {listDescription && <p className="text-secondary-foreground text-xs">{listDescription}</p>}
          <OrganizationGrantSelect
            {...common}
            levels={levels.organization}
            defaultLevel={defaultLevel}
            privateLabel={privateLabel}
            updateOrgPermission={canLetOrganizationIn ? updaters?.updateOrgPermission : undefined}
          />
          <GrantRowList aria-labelledby={titleId}>
            <UserGrantList
              {...common}
              levels={levels.user}
              entityLabel={entityLabel}
              updateUserPermission={updaters?.updateUserPermission}
              onNavigateToUserProfile={onNavigateToUserProfile}
              userAction={userAction}
            />
            <AdminsGrantList
              {...common}
              levels={levels.admins}
              updateAdminsPermission={updaters?.updateAdminsPermission}
            />
            <GroupGrantList
              {...common}
              levels={levels.group}
              updateGroupPermission={updaters?.updateGroupPermission}
            />
          </GrantRowList>
        </div>
      </div>
    </PermissionLevelsHiddenContext>
  );
}

/** Quick changes wait for each other, and each starts from the newest list. */
function useGrantUpdaters(permissions: readonly CanvasPermission[], replace: SaveGrants | undefined) {
  const [line] = useState(createSaveLine);
  useEffect(() => line.show(permissions), [line, permissions]);
  return replace && grantUpdaters((change) => line.save(change, replace));
}
