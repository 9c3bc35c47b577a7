/** Everything that the audit log tells of, in the order in which its filter offers it. */
const LABELS = {
  signed_in: "Signed in",
  signed_out: "Signed out",
  member_joined: "Member joined",
  member_changed: "Member changed",
  support_access_changed: "Support access changed",
  invitation_sent: "Invitation sent",
  invitation_revoked: "Invitation revoked",
  group_created: "Group created",
  group_changed: "Group changed",
  group_deleted: "Group deleted",
  organization_changed: "Organization changed",
  restrictions_changed: "Restrictions changed",
  model_switched: "Model enabled or disabled",
  custom_model_added: "Custom model added",
  custom_model_changed: "Custom model changed",
  custom_model_removed: "Custom model removed",
  connector_changed: "Connector enabled, disabled or recommended",
  channel_connected: "Channel connected",
  channel_disconnected: "Channel disconnected",
  secret_created: "Secret created",
  secret_changed: "Secret changed",
  secret_rotated: "Secret value replaced",
  secret_deleted: "Secret deleted",
  secret_accessed: "Secret used",
  api_token_created: "API token created",
  api_token_revoked: "API token revoked",
  data_export_started: "Data export started",
  data_export_downloaded: "Data export downloaded",
  automation_changed: "Automation changed by an admin",
  skill_installed_for_all: "Skill installed for or removed from everybody",
} as const;

/**
 * Derived from the keys of `LABELS`, so a new event needs only a line there, and removing one
 * turns its remaining typed uses into compile errors.
 */
export type AuditEventType = keyof typeof LABELS;

/**
 * `Object.keys` returns the names in the order they are written above, so moving a line in
 * `LABELS` moves the entry here too. The cast is needed because `Object.keys` is typed as plain
 * strings.
 */
export const auditEventTypes = Object.keys(LABELS) as readonly AuditEventType[];

/**
 * The type is checked only at compile time, so a string from elsewhere must be a key of `LABELS`
 * to have a label. "secret_accessed" gives "Secret used".
 */
export function auditEventTypeLabel(type: AuditEventType): string {
  return LABELS[type];
}
