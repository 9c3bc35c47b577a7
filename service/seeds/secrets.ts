/*
 * Creates two secrets and then brings their counters and times in line with the audit log. For
 * each secret the matching events are read first, then the secret is created, then its record is
 * patched with what the events tell. The audit events have to be in the store before this runs, or
 * the fallbacks apply.
 */
import type { ServiceContext } from "../context";
import { findAuditEvents } from "../records/audit-events";
import { createSecret, organizationSecrets } from "../records/organization-secrets";
import { newSecret } from "../sessions/secrets";
import { NORTHWIND } from "./northwind";

const SECRETS = [
  { id: "secret_deploy_token", name: "DEPLOY_TOKEN", description: "Deploys to staging and production" },
  { id: "secret_statistics_key", name: "STATISTICS_KEY", description: null },
];

/** The secrets of which Northwind's audit log tells, as old and as often used as it says. */
export function seedSecrets(service: ServiceContext): void {
  for (const { id, name, description } of SECRETS) {
    // Oldest first, which the lookups by first and last position below rely on. At most 1000
    // events are asked for.
    const events = findAuditEvents(service.store, NORTHWIND, {
      from: "2000",
      to: "9999",
      order: "asc",
      limit: 1000,
      fits: ({ secret_id }) => secret_id === id,
    });
    // Times of the events of the given types, still in ascending order.
    const timesOf = (...types: string[]) =>
      events.filter(({ payload }) => types.includes(payload.payload_type)).map(({ sent_at }) => sent_at);
    const secret = createSecret(service, NORTHWIND, { id, name, description, value: newSecret() });
    const uses = timesOf("secret_accessed");
    // Without events the count is 0, the last access null, and both other times are those of the
    // new record. A later rotation wins over the creation for the value's time.
    organizationSecrets(service.store).patch(id, {
      access_count: uses.length,
      last_accessed_at: uses.at(-1) ?? null,
      value_updated_at: timesOf("secret_created", "secret_rotated").at(-1) ?? secret.created_at,
      created_at: timesOf("secret_created")[0] ?? secret.created_at,
    });
  }
}
