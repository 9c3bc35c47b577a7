import type { EffectiveRestrictionPolicy } from "@/api/types";
import { runGrantsAccess, runSystemPolicy } from "../automations/run-restrictions";
import type { ServiceContext } from "../context";
import { recordAuditEvent } from "../records/audit-events";
import { effectivePolicy } from "../records/effective-restrictions";
import {
  type OrganizationSecretRecord,
  organizationSecrets,
  secretsOf,
} from "../records/organization-secrets";
import type { Person } from "../records/people";
import { decrypt } from "../store/encryption";
import type { Store } from "../store/store";

/** Environment variables by their names. */
export type Variables = Readonly<Record<string, string>>;

/**
 * The secrets that the restrictions open to a person's commands: none while no policy names any. Each counts as used,
 * and the audit log tells of it.
 */
export function takeSecretVariables(
  service: ServiceContext,
  person: Person,
  canvasId: string,
  toolName: string,
): Variables {
  const { store, clock } = service;
  const open = secretsOf(store, person.organization_id).filter(isOpenInRun(store, person, canvasId));
  const now = new Date(clock.now()).toISOString();
  return store.transaction(() => {
    const variables: Record<string, string> = {};
    for (const secret of open) {
      const { id, name, access_count } = secret;
      const value = readValue(service, secret);
      if (value === undefined) continue;
      variables[name] = value;
      organizationSecrets(store).patch(id, { access_count: access_count + 1, last_accessed_at: now });
      const details = { secret_id: id, secret_name: name, tool_name: toolName };
      recordAuditEvent(service, "secret_accessed", person, details);
    }
    return variables;
  });
}

/** Undefined where the key was lost, as in a copy of the records alone: commands run without the secret then. */
function readValue(service: ServiceContext, { id, encrypted_value }: OrganizationSecretRecord) {
  try {
    return decrypt(service, encrypted_value, id);
  } catch {
    console.error(`${id} can't be decrypted: replace its value`);
    return undefined;
  }
}

/** An automation that says nothing of secrets is given those of the person. */
function isOpenInRun(
  store: Store,
  person: Person,
  canvasId: string,
): (secret: OrganizationSecretRecord) => boolean {
  const isOwn = isOpenTo(effectivePolicy(store, person));
  const policy = runSystemPolicy(store, canvasId, "secrets");
  if (!policy) return isOwn;
  const isNamed = isOpenTo(policy);
  if (runGrantsAccess(store, canvasId, person)) return isNamed;
  return (secret) => isOwn(secret) && isNamed(secret);
}

function isOpenTo(policy: EffectiveRestrictionPolicy | null): (secret: OrganizationSecretRecord) => boolean {
  const system = policy?.system_overrides?.find(({ key }) => key === "secrets");
  return ({ id }) => {
    const own = system?.resource_overrides?.find(({ resource_id }) => resource_id === id);
    return (own ?? system)?.access.value === "full_access";
  };
}
