/*
 * Creates and updates an organisation's secrets, and turns their records into answers without the
 * value. The plain value goes straight into `encrypt`, and only the result is put in the record.
 * Both writers encrypt with the id of the record that holds the value, so an encrypted value
 * belongs to its record and can't simply be copied to another.
 */
import type { OrganizationSecret } from "@/api/types";
import type { Clock } from "@/shared/clock";
import { createId } from "@/shared/identifiers";
import { encrypt } from "../store/encryption";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/** What an organisation's commands are given as an environment variable of that name. */
export interface OrganizationSecretRecord extends StoredRecord {
  readonly organization_id: string;
  readonly name: string;
  readonly description: string | null;
  readonly encrypted_value: string;
  readonly access_count: number;
  readonly last_accessed_at: string | null;
  readonly value_updated_at: string;
  readonly created_at: string;
}

export const organizationSecrets = collection<OrganizationSecretRecord>("organization-secrets");

export const secretsOf = lookup(organizationSecrets, ({ organization_id }) => organization_id);

interface Ground {
  readonly store: Store;
  readonly clock: Clock;
  readonly dataFolder: string;
}

interface NewSecret {
  readonly id?: string;
  readonly name: string;
  readonly value: string;
  /**
   * Left out, undefined or null, it is stored as null.
   */
  readonly description?: string | null | undefined;
}

/**
 * The id is settled among the parameters because it is needed twice: as the record's id and for
 * `encrypt`.
 */
export function createSecret(
  ground: Ground,
  organizationId: string,
  { id = createId("secret"), name, value, description = null }: NewSecret,
): OrganizationSecretRecord {
  // Read once, so that `value_updated_at` equals `created_at` until the value is first replaced.
  const now = ground.clock.iso();
  return organizationSecrets(ground.store).put({
    id,
    organization_id: organizationId,
    name,
    description,
    encrypted_value: encrypt(ground, value, id),
    access_count: 0,
    last_accessed_at: null,
    value_updated_at: now,
    created_at: now,
  });
}

/**
 * Patches the value and its time alone; the name, `access_count` and `last_accessed_at` stay as
 * they were.
 */
export function replaceSecretValue(ground: Ground, { id }: OrganizationSecretRecord, value: string): void {
  organizationSecrets(ground.store).patch(id, {
    encrypted_value: encrypt(ground, value, id),
    value_updated_at: ground.clock.iso(),
  });
}

/**
 * Removes two fields by name and passes on the rest. A confidential field added to the record must
 * be named here too, or it ends up in the answer.
 */
export function secretAnswer(secret: OrganizationSecretRecord): OrganizationSecret {
  const { organization_id: _, encrypted_value: __, ...answer } = secret;
  return answer;
}
