/*
 * Records the joining in the audit log, then notifies each active admin of the person's
 * organisation, except the person themselves. The organisation's name is looked up for the text,
 * with a general wording if there is none.
 */
import type { ServiceContext } from "../context";
import { recordAuditEvent } from "../records/audit-events";
import { notify, personPart, textPart } from "../records/notifications";
import { organizations } from "../records/organizations";
import { type Person, people } from "../records/people";

/** Writes down that somebody is a member from now on, and tells the admins. */
export function memberJoined(
  service: ServiceContext,
  person: Person,
  details: Parameters<typeof recordAuditEvent>[3],
): void {
  const { store } = service;
  recordAuditEvent(service, "member_joined", person, details);
  const { name = "your organization" } = organizations(store).get(person.organization_id) ?? {};
  const parts = [personPart(person), textPart(` joined ${name}`)];
  // This listing isn't limited to one organisation, so each entry is checked for it.
  for (const { id, organization_id, role, status } of people(store).list()) {
    const isAdmin = organization_id === person.organization_id && role === "admin" && status === "active";
    if (!isAdmin || id === person.id) continue;
    notify(service, id, { type: "organization.user.joined", parts, link: "/settings/org/members" });
  }
}
