import type {
  AccessLevel,
  AccessLevelKey,
  LabelledAccess,
  LabelledAccessLevel,
  LabelledActionType,
  LabelledRestrictionPolicy,
  ResourceRestriction,
  RestrictionPolicyBody,
} from "@/api/types";
import { findConnector } from "../connections/catalogue";
import type { ServiceContext } from "../context";
import { collection, type Store, type StoredRecord } from "../store/store";
import { channels } from "./channels";
import { CREATOR, DIRECT_MESSAGES } from "./creator-places";
import { mcpServers } from "./mcp-servers";
import { organizationSecrets } from "./organization-secrets";
import { COVERING_CHANNELS, logoOf, restrictionSystem } from "./restriction-systems";
import { channelLabel } from "./slack-channels";

/** A policy under the id of the organisation or group whose it is. */
interface PolicyRecord extends StoredRecord {
  readonly policy: RestrictionPolicyBody;
  /** Of an automation: whether its runs open no canvas but its own, where the policy alone doesn't tell. */
  readonly keeps_to_itself?: boolean;
}

export const restrictionPolicies = collection<PolicyRecord>("restriction-policies");

/** Under which id an organisation's starting policy of new automations is kept. */
export const defaultAgentPolicyOf = (organizationId: string) => `${organizationId}/default-agent`;

export function storedPolicy(store: Store, ownerId: string): RestrictionPolicyBody | undefined {
  return restrictionPolicies(store).get(ownerId)?.policy;
}

/** What was noted of that when the policy was stored. */
export function notedToKeepToItself(store: Store, automationId: string): boolean | undefined {
  return restrictionPolicies(store).get(automationId)?.keeps_to_itself;
}

/** Nothing changes without a policy; null removes the one there is. */
export function storePolicy(
  store: Store,
  ownerId: string,
  policy: RestrictionPolicyBody | null | undefined,
  keeps_to_itself?: boolean,
): void {
  if (policy)
    restrictionPolicies(store).put({
      id: ownerId,
      policy,
      ...(keeps_to_itself !== undefined && { keeps_to_itself }),
    });
  else if (policy === null) restrictionPolicies(store).remove(ownerId);
}

/** The stored policy with the names of what it speaks of, or null. */
export function policyAnswer(
  service: ServiceContext,
  organizationId: string,
  ownerId = organizationId,
): LabelledRestrictionPolicy | null {
  const policy = storedPolicy(service.store, ownerId);
  return policy ? labelledPolicy(service, organizationId, policy) : null;
}

export function labelledPolicy(
  { store, address }: ServiceContext,
  organizationId: string,
  policy: RestrictionPolicyBody,
): LabelledRestrictionPolicy {
  return {
    // A default is always a level: lists of actions belong to one system.
    default_access: Array.isArray(policy.default_access)
      ? labelledLevel("no_access")
      : labelledLevel(policy.default_access),
    system_overrides: policy.system_overrides.map(({ system, access, resource_overrides }) => ({
      key: system,
      label: systemLabel(store, organizationId, system),
      ...systemLogos(system, address),
      access: labelledAccess(system, access),
      resource_overrides: resource_overrides.map((resource) => ({
        ...resource,
        resource_label: resourceLabel(store, organizationId, resource),
        access: labelledAccess(system, resource.access),
      })),
    })),
  };
}

export function systemLabel(store: Store, organizationId: string, key: string): string {
  return (
    restrictionSystem(key)?.label ??
    findConnector(key)?.name ??
    ownName(organizationId, mcpServers(store).get(key)) ??
    key
  );
}

/** Whoever hasn't connected the system themselves knows it from the policy alone. */
function systemLogos(key: string, address: string) {
  const known = logoOf(key, address);
  if (known) return { icon_url: known };
  const { logo, darkLogo } = findConnector(key) ?? {};
  return {
    icon_url: logo ? `${address}/assets/${logo}` : null,
    icon_url_dark: darkLogo ? `${address}/assets/${darkLogo}` : null,
  };
}

export function labelledActions(systemKey: string, types: readonly string[]): LabelledActionType[] {
  const known = restrictionSystem(systemKey)?.action_types;
  return types.map((type) => ({ type, label: known?.find((action) => action.type === type)?.label ?? type }));
}

/** People see the names of what comes from a list; what somebody typed stands for itself. */
export function resourceLabel(
  store: Store,
  organizationId: string,
  resource: Pick<ResourceRestriction, "resource_id">,
): string | null {
  if (resource.resource_id === CREATOR.email) return "Whoever creates the automation";
  const channel = channels(store).get(resource.resource_id);
  if (channel?.organization_id === organizationId) return channelLabel(store, channel);
  return resourceName(store, organizationId, resource);
}

/** What the thing is called where it lies: others may have the same name. */
export function resourceName(
  store: Store,
  organizationId: string,
  { resource_id: id }: Pick<ResourceRestriction, "resource_id">,
): string | null {
  if (id.startsWith(DIRECT_MESSAGES)) return "Direct messages with Korvel";
  return (
    COVERING_CHANNELS.find((covering) => covering.id === id)?.label ??
    ownName(organizationId, channels(store).get(id)) ??
    ownName(organizationId, organizationSecrets(store).get(id)) ??
    null
  );
}

/** A policy may hold any id: what another organisation calls the thing is told to nobody. */
function ownName(
  organizationId: string,
  thing: { readonly organization_id: string; readonly name: string } | undefined,
): string | undefined {
  return thing?.organization_id === organizationId ? thing.name : undefined;
}

const LEVEL_LABELS: Record<AccessLevelKey, string> = {
  no_access: "No access",
  read_only: "Read only",
  trusted_sources: "Trusted sources",
  org_default: "Organization default",
  full_access: "Full access",
};

function labelledLevel(key: AccessLevelKey): LabelledAccessLevel {
  return { key, label: LEVEL_LABELS[key] };
}

function labelledAccess(systemKey: string, access: AccessLevel): LabelledAccess {
  return Array.isArray(access) ? labelledActions(systemKey, access) : labelledLevel(access);
}
