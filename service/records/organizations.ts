/*
 * Stores organisations with their settings and builds the answer that clients get. The record
 * leaves out what is worked out on reading: the icon's file and the two policies, which
 * `organizationAnswer` fetches each time.
 */
import type { Organization } from "@/api/types";
import type { ServiceContext } from "../context";
import { fileAnswer, files } from "../files/files";
import { collection, type StoredRecord } from "../store/store";
import { defaultAgentPolicyOf, policyAnswer } from "./restrictions";

/** An organisation with its settings; the icon is kept by its file's id. */
export interface OrganizationRecord
  extends StoredRecord,
    Readonly<Omit<Organization, "icon_file" | "policy" | "default_agent_policy">> {
  readonly icon_file_id: string | null;
}

export const organizations = collection<OrganizationRecord>("organizations");

/** What sandboxes and web tools may do until an admin decides. */
const NETWORK_DEFAULTS: Partial<Organization> = {
  network_mode: "trusted_sources",
  allowed_url_patterns: "",
  computer_persist_disk: true,
};

/**
 * The network settings and model choices are not set here. The first are filled in by
 * `organizationAnswer`, and without the second the models marked as defaults serve.
 */
export function newOrganization(id: string, name: string): OrganizationRecord {
  return {
    id,
    name,
    icon_file_id: null,
    default_transcription_language: null,
    default_timezone: null,
    onboarding_completed_at: null,
    allow_members_to_invite: true,
    user_connections_default_enabled: true,
    llm_models_default_enabled: true,
  };
}

/**
 * The stored settings are spread after `NETWORK_DEFAULTS` and so win over them; a changed default
 * reaches every organisation that hasn't stored its own.
 */
export function organizationAnswer(service: ServiceContext, record: OrganizationRecord): Organization {
  const { icon_file_id, ...settings } = record;
  // Without an id, or when no file is found for it, the answer's icon is null.
  const icon = icon_file_id && files(service.store).get(icon_file_id);
  return {
    ...NETWORK_DEFAULTS,
    ...settings,
    icon_file: icon ? fileAnswer(service, icon) : null,
    policy: policyAnswer(service, record.id),
    default_agent_policy: policyAnswer(service, record.id, defaultAgentPolicyOf(record.id)),
  };
}
