import type { Organization, OrganizationUpdate } from "@/api/types";

/** Fields that are never empty: a change that gives them no value leaves them as they are. */
const ORG_OPTIMISTIC_FIELDS: ReadonlySet<string> = new Set([
  "name",
  "slack_auto_join_channels",
  "slack_send_channel_join_message",
  "slack_ai_progress_blocks_enabled",
  "allow_all_urls",
  "github_prs_as_user",
  "github_review_can_approve",
  "github_review_can_request_changes",
  "github_require_user_account",
  "linear_write_as_org",
  "network_mode",
  "computer_persist_disk",
  "user_connections_default_enabled",
  "agent_publication_requires_approval",
  "llm_models_default_enabled",
] satisfies (keyof Organization & keyof OrganizationUpdate)[]);

const MODEL_FIELDS = [
  "default_model",
  "default_image_model",
  "default_subagent_model",
  "high_capacity_subagent_model",
  "llm_models_default_enabled",
] as const satisfies (keyof OrganizationUpdate)[];

/** The organisation as it is shown until the service answers. */
export function withOrganizationChanges(
  organization: Organization,
  changes: OrganizationUpdate,
): Organization {
  // The service puts the list of addresses into its own form, so what it answers is shown.
  if (changesAllowlist(changes)) return organization;
  // These two come back in another form than they are sent in.
  const { icon_file_id: _icon, policy: _policy, default_agent_policy: _agentPolicy, ...shown } = changes;
  const values = Object.entries(shown).filter(
    ([field, value]) => value != null || !ORG_OPTIMISTIC_FIELDS.has(field),
  );
  return { ...organization, ...Object.fromEntries(values) };
}

export function changesAllowlist(changes: OrganizationUpdate): boolean {
  return "allowed_url_patterns" in changes;
}

export function changesModels(changes: OrganizationUpdate): boolean {
  return MODEL_FIELDS.some((field) => field in changes);
}
