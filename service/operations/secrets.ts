/*
 * Lets admins list, create, describe, rotate and delete the secrets of their own organization.
 * Operations on an existing secret go through secretFor first, which checks the right and the
 * organization before it hands out the record. Each write and its audit event share one store
 * transaction, so neither is stored without the other. The writes answer with null, so a value
 * that was sent in isn't sent back.
 */
import type { AuditEventType } from "@/shared/audit/audit-event-types";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import {
  createSecret,
  type OrganizationSecretRecord,
  organizationSecrets,
  replaceSecretValue,
  secretAnswer,
  secretsOf,
} from "../records/organization-secrets";
import type { Person } from "../records/people";
import { checkIsAdmin } from "../rights/admins";
import type { Store } from "../store/store";
import { operations } from "./operations";

/** Programs can't be started with a longer variable. */
const MAX_VALUE_BYTES = 16 * 1024;

export const secrets = operations({
  listOrganizationSecrets({ user, store }) {
    checkIsAdmin(user, "manage organization secrets");
    // sort works in place, so it runs on a copy and not on what secretsOf returned.
    const byName = [...secretsOf(store, user.organization_id)].sort((a, b) => a.name.localeCompare(b.name));
    return { data: { secrets: byName.map(secretAnswer) } };
  },

  createOrganizationSecret({ user, body, store, service }) {
    checkIsAdmin(user, "manage organization secrets");
    checkValue(body.value);
    // Names are compared exactly and within one organization: "Key" and "KEY" can stand side by
    // side, and another organization may use the same name.
    if (secretsOf(store, user.organization_id).some(({ name }) => name === body.name)) {
      throw new ServiceError(409, `There is a secret named ${body.name} already`);
    }
    store.transaction(() => {
      tell(service, "secret_created", user, createSecret(service, user.organization_id, body));
    });
    return { data: null };
  },

  updateOrganizationSecret({ user, path, body, store, service }) {
    const secret = secretFor(store, user, path.secret_id);
    // Without a description there is nothing to change, so no audit event is written. An empty
    // description still counts as a change.
    if (body.description === undefined) return { data: null };
    const { description } = body;
    store.transaction(() => {
      organizationSecrets(store).patch(secret.id, { description });
      tell(service, "secret_changed", user, secret);
    });
    return { data: null };
  },

  rotateOrganizationSecret({ user, path, body, store, service }) {
    const secret = secretFor(store, user, path.secret_id);
    checkValue(body.value);
    store.transaction(() => {
      replaceSecretValue(service, secret, body.value);
      tell(service, "secret_rotated", user, secret);
    });
    return { data: null };
  },

  deleteOrganizationSecret({ user, path, store, service }) {
    const secret = secretFor(store, user, path.secret_id);
    store.transaction(() => {
      organizationSecrets(store).remove(secret.id);
      // The record in hand outlives its removal from the store, so the event can still name it.
      tell(service, "secret_deleted", user, secret);
    });
    return { data: null };
  },
});

function secretFor(store: Store, user: Person, id: string): OrganizationSecretRecord {
  checkIsAdmin(user, "manage organization secrets");
  const secret = organizationSecrets(store).get(id);
  // A missing id yields undefined here, which differs from the user's organization. Unknown
  // secrets and those of other organizations thus get the same answer.
  if (secret?.organization_id !== user.organization_id) throw notFound("Secret");
  return secret;
}

/** The refusal never repeats the value. */
function checkValue(value: string): void {
  // The first fault wins. The limit counts UTF-8 bytes, not characters: 6,000 euro signs take
  // 18,000 bytes and are refused, while exactly 16,384 bytes pass.
  const fault =
    (value.trim() === "" && "A secret needs a value") ||
    (value.includes("\0") && "A secret can't hold null characters") ||
    (Buffer.byteLength(value) > MAX_VALUE_BYTES && "A secret can't be longer than 16 KB");
  if (fault) throw new ServiceError(422, [{ msg: fault, loc: ["body", "value"] }]);
}

function tell(
  service: ServiceContext,
  type: AuditEventType,
  user: Person,
  secret: OrganizationSecretRecord,
): void {
  // Only the id and the name go into the event, not the value.
  recordAuditEvent(service, type, user, { secret_id: secret.id, secret_name: secret.name });
}
