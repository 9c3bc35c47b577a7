/*
 * Reads, changes and deletes the organisation of the signed-in person; changing and deleting are
 * for admins. An update first runs its checks, then applies the policies, then patches the record
 * with the fields that `settings` lets through, and last records what changed. The organisation
 * always comes from the user and not from the request, so nobody can name another one.
 */
import type { OrganizationUpdate } from "@/api/types";
import { ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import { type OrganizationRecord, organizationAnswer, organizations } from "../records/organizations";
import type { Person } from "../records/people";
import { pick } from "../records/pick";
import { removeOrganization } from "../records/remove-organization";
import { checkIsAdmin } from "../rights/admins";
import { ownFileFor } from "../rights/files";
import type { Store } from "../store/store";
import { changeOrganizationPolicies } from "./change-policy";
import { operations } from "./operations";

const MOST_LOGGED_LETTERS = 500;

export const organization = operations({
  getOrganization: ({ user, store, service }) => ({
    data: organizationAnswer(service, organizationOf(store, user)),
  }),

  updateOrganization({ user, body, store, service }) {
    checkIsAdmin(user, "change the organization");
    // A missing name passes, as it means no change. Only a name that is empty or all spaces is
    // refused.
    if (body.name?.trim() === "") throw new ServiceError(422, "An organization needs a name");
    // A missing or null icon needs no check, as there is no file to look up.
    if (body.icon_file_id) ownFileFor(store, user, body.icon_file_id);
    const record = organizationOf(store, user);
    // Comes after the checks above, so a refused name or icon leaves the policies as they were.
    changeOrganizationPolicies(service, user, body);
    // Whoever finishes first has set the organization up: a later time changes nothing.
    const isSetUp = Boolean(record.onboarding_completed_at);
    // The stored time is read before the patch, so the first completion still goes through. After
    // that the sent time is blanked out, while the other fields of the same request are saved as
    // usual.
    const changes = settings(isSetUp ? { ...body, onboarding_completed_at: undefined } : body);
    const changed = organizations(store).patch(record.id, changes);
    const changedFields = Object.keys(changes);
    // A request in which `settings` finds nothing to save leaves no event here.
    if (changedFields.length > 0) {
      recordAuditEvent(service, "organization_changed", user, {
        changed_fields: changedFields,
        changes: withoutLongTexts(changes),
      });
    }
    return { data: organizationAnswer(service, changed ?? record) };
  },

  deleteOrganization({ user, service }) {
    checkIsAdmin(user, "delete the organization");
    removeOrganization(service, user.organization_id);
    return { data: null };
  },
});

/** Instructions and the like would fill the log: their names tell enough. */
function withoutLongTexts(changes: Partial<OrganizationRecord>): Partial<OrganizationRecord> {
  // Measures the JSON text, so the quotes count: a plain string of 498 letters makes 500 and is
  // kept, one of 499 is left out. For undefined `JSON.stringify` gives no text, which counts as
  // length 0.
  const isShort = (value: unknown) => (JSON.stringify(value) ?? "").length <= MOST_LOGGED_LETTERS;
  return Object.fromEntries(Object.entries(changes).filter(([, value]) => isShort(value)));
}

function organizationOf(store: Store, user: Person): OrganizationRecord {
  const record = organizations(store).get(user.organization_id);
  // Every person is expected to point to an existing organisation. A plain `Error` marks this as
  // broken data, unlike the `ServiceError` used for requests that can't be granted.
  if (!record) throw new Error(`${user.id} belongs to no organisation`);
  return record;
}

/**
 * Only the fields named here can reach the record through an update, and anything else in the body
 * is ignored. A new setting has to be added to this list to be saved, and with that it also
 * appears in the audit event.
 */
function settings(body: OrganizationUpdate): Partial<OrganizationRecord> {
  return pick(
    body,
    "name",
    "icon_file_id",
    "default_timezone",
    "default_transcription_language",
    "onboarding_completed_at",
    "default_model",
    "default_image_model",
    "default_subagent_model",
    "high_capacity_subagent_model",
    "llm_models_default_enabled",
    "user_connections_default_enabled",
    "allow_members_to_invite",
    "allow_external_domain_membership_invites",
    "domain_automatic_membership",
    "scim_synced_attributes",
    "agent_publication_requires_approval",
    "network_mode",
    "allow_all_urls",
    "allowed_url_patterns",
    "computer_persist_disk",
    "slack_auto_join_channels",
    "slack_send_channel_join_message",
    "slack_ai_progress_blocks_enabled",
    "github_prs_as_user",
    "github_require_user_account",
    "github_review_can_approve",
    "github_review_can_request_changes",
    "linear_write_as_org",
    "instructions",
    "key_terms",
    "default_task_tracker",
    "transcript_retention_days",
    "slack_domain_automatic_membership",
    "slack_workspace_automatic_membership",
    "linear_automatic_membership",
    "microsoft_teams_automatic_membership",
    "email_automatic_membership",
  );
}
