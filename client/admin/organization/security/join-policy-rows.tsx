/*
 * Draws one switch for each join policy in a table, so a further policy takes only a line there. A
 * switch reads its field from `org` and sends that field alone to `setOrg`.
 */
import type { Organization, OrganizationUpdate } from "@/api/types";
import { securitySettingsSearchEntries as entries } from "@/client/things/setting/search-entries/security";
import type { SettingsSearchEntry } from "@/client/things/setting/search-entries/settings-search-entry";
import { type OrgSettings, OrgSwitchRow } from "../org-settings-row";

/**
 * The fields that are boolean on the organisation and can also be updated. Others, such as `name`,
 * map to `never` and drop out of the union; `-?` keeps `undefined` out of it.
 */
type SwitchField = {
  [Field in keyof Organization & keyof OrganizationUpdate]-?: NonNullable<Organization[Field]> extends boolean
    ? Field
    : never;
}[keyof Organization & keyof OrganizationUpdate];

interface JoinPolicy {
  readonly field: SwitchField;
  readonly setting: SettingsSearchEntry;
  /**
   * For a policy that counts as on while the organisation has no value for it.
   */
  readonly isOnAtFirst?: true;
}

const POLICIES: readonly JoinPolicy[] = [
  { field: "allow_members_to_invite", setting: entries.allowMemberInvites, isOnAtFirst: true },
  { field: "allow_external_domain_membership_invites", setting: entries.allowExternalDomainInvites },
  { field: "domain_automatic_membership", setting: entries.automaticMembership },
  { field: "slack_domain_automatic_membership", setting: entries.slackDomainMembership },
  { field: "slack_workspace_automatic_membership", setting: entries.slackWorkspaceMembership },
  { field: "linear_automatic_membership", setting: entries.linearMembership },
  { field: "microsoft_teams_automatic_membership", setting: entries.microsoftTeamsMembership },
  { field: "email_automatic_membership", setting: entries.emailMembership },
];

/** Who may join, and by what way. */
export function JoinPolicyRows({ org, setOrg, disabledReason }: OrgSettings) {
  // `??` lets a stored false stay off even where `isOnAtFirst` is true. The id for
  // `allow_members_to_invite` becomes `allow-members-to-invite`.
  return POLICIES.map(({ field, setting, isOnAtFirst = false }) => (
    <OrgSwitchRow
      key={field}
      setting={setting}
      id={field.replaceAll("_", "-")}
      checked={org[field] ?? isOnAtFirst}
      onChange={(on) => void setOrg({ [field]: on })}
      disabledReason={disabledReason}
    />
  ));
}
