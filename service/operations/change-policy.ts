import type { RestrictionPolicyBody } from "@/api/types";
import type { ServiceContext } from "../context";
import { recordAuditEvent } from "../records/audit-events";
import type { Person } from "../records/people";
import { defaultAgentPolicyOf, storePolicy } from "../records/restrictions";

type SentPolicy = RestrictionPolicyBody | null | undefined;

/** Whom or what a policy restricts: an organisation, a group, an automation. */
interface PolicyOwner {
  readonly id: string;
  readonly name: string;
}

/** Stores a policy that was sent, and tells the organisation's admins of it. */
export function changePolicy(
  service: ServiceContext,
  user: Person,
  { id, name }: PolicyOwner,
  policy: SentPolicy,
): void {
  if (policy === undefined) return;
  storePolicy(service.store, id, policy);
  recordAuditEvent(service, "restrictions_changed", user, { restricts: name, restricts_id: id, policy });
}

export function changeOrganizationPolicies(
  service: ServiceContext,
  user: Person,
  sent: { readonly policy?: SentPolicy; readonly default_agent_policy?: SentPolicy },
): void {
  const id = user.organization_id;
  changePolicy(service, user, { id, name: "Organization" }, sent.policy);
  changePolicy(
    service,
    user,
    { id: defaultAgentPolicyOf(id), name: "New automations" },
    sent.default_agent_policy,
  );
}
