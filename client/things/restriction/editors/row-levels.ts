import type {
  AccessLevel,
  AccessLevelKey,
  AccessLevelOption,
  Organization,
  RestrictionActionType,
  RestrictionResourceType,
  RestrictionSystemSchema,
} from "@/api/types";
import { isLevelAccess } from "@/client/things/restriction/policy/access-levels";
import { networkModeLabels } from "@/client/things/restriction/policy/network-mode";
import { isReadOnlyResource } from "@/client/things/restriction/policy/resource-kinds";
import type { ResourceOverride } from "@/client/things/restriction/policy/restriction-policy";
import { NETWORK_SYSTEM } from "@/shared/network-access/web-fetch-decision";

/** A level as selects offer it. */
export type OfferedLevel = Pick<AccessLevelOption, "key" | "label" | "description">;

/** Stands for a list of allowed action types where a level is expected. */
export const CUSTOM_ACCESS = "__custom__";

interface SelectedAccess {
  readonly value: AccessLevelKey | typeof CUSTOM_ACCESS;
  readonly selectedTypes: readonly string[];
}

/** An access in the form in which selects take it. */
export function selectedAccess(access: AccessLevel): SelectedAccess {
  return isLevelAccess(access)
    ? { value: access, selectedTypes: [] }
    : { value: CUSTOM_ACCESS, selectedTypes: access };
}

/** The network's default tells what it is at the moment. */
export function systemLevels(
  { key: systemKey, access_levels = [] }: RestrictionSystemSchema,
  organization: Organization | null | undefined,
): OfferedLevel[] {
  const networkMode = systemKey === NETWORK_SYSTEM && organization && networkModeLabels(organization);
  return access_levels.map(({ key, label, description }) => ({
    key,
    label: networkMode && key === "org_default" ? `${label} · ${networkMode}` : label,
    description,
  }));
}

/** What may be chosen for one resource: where nothing may be changed, only what reads. */
export function resourceChoices(
  schema: RestrictionSystemSchema,
  resource: Pick<ResourceOverride, "resource_type" | "resource_id" | "resource_kind">,
  resourceType: RestrictionResourceType | undefined,
): { readonly levels: OfferedLevel[]; readonly actionTypes: RestrictionActionType[] } {
  const isReadOnly = isReadOnlyResource(resource, resourceType);
  const levels = schema.resource_access_levels ?? schema.access_levels ?? [];
  return {
    levels: levels.filter(({ grants_write_actions }) => !isReadOnly || !grants_write_actions),
    actionTypes: schema.action_types.filter(
      ({ resource_types, is_read_action }) =>
        resource_types.includes(resource.resource_type) && (!isReadOnly || is_read_action),
    ),
  };
}
