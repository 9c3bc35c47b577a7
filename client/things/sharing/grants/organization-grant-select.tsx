import type { CanvasPermission, PermissionLevel } from "@/api/types";
import type { UpdateOrgPermission } from "@/client/things/sharing/model/grant-requests";
import { findOrganizationGrant, isInheritedGrant } from "@/client/things/sharing/model/grants";
import { GeneralAccessSelect } from "./general-access-select";
import { GranteeLevelMenu, ReadOnlyPermissionLevel } from "./permission-level";

interface OrganizationGrantSelectProps {
  readonly permissions: readonly CanvasPermission[];
  readonly levels: readonly PermissionLevel[];
  /** What the organisation gets when it is let in. */
  readonly defaultLevel: PermissionLevel;
  readonly analyticsCategory: string;
  /** Without it the choice is only read. */
  readonly updateOrgPermission?: UpdateOrgPermission | undefined;
  readonly privateLabel?: string | undefined;
  /** For several objects at once, whose organisation may have different access. */
  readonly mixed?: { readonly selected: boolean; readonly onSelect: () => void } | undefined;
}

/** Lets everybody in the organisation in, or only those who are named. */
export function OrganizationGrantSelect({
  permissions,
  levels,
  defaultLevel,
  analyticsCategory,
  updateOrgPermission,
  privateLabel,
  mixed,
}: OrganizationGrantSelectProps) {
  const entry = mixed?.selected ? undefined : findOrganizationGrant(permissions);
  // What a folder gives can only be taken away there.
  const update = entry && isInheritedGrant(entry) ? undefined : updateOrgPermission;
  const level = entry?.permission_level ?? "viewer";
  return (
    <GeneralAccessSelect
      value={mixed?.selected ? "mixed" : entry ? "organization" : "private"}
      onChange={
        update &&
        ((value) => void (value === "private" ? update(null) : update(defaultLevel, { enable: true })))
      }
      onMixed={mixed?.onSelect}
      privateLabel={privateLabel}
      analyticsId="org-sharing-dropdown"
      optionAnalyticsIdPrefix="share"
      analyticsCategory={analyticsCategory}
    >
      {entry && update && (
        <GranteeLevelMenu
          level={level}
          levels={levels}
          onChange={(next) => void update(next)}
          analyticsId="org"
          analyticsCategory={analyticsCategory}
        />
      )}
      {entry && !update && <ReadOnlyPermissionLevel level={level} />}
    </GeneralAccessSelect>
  );
}
