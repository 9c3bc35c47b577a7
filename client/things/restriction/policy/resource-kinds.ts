import type { AccessLevel, RestrictionResourceType } from "@/api/types";
import type { ResourceOverride } from "./restriction-policy";

type ResourceName = Pick<ResourceOverride, "resource_type" | "resource_id">;

export function isSameResource(a: ResourceName, b: ResourceName): boolean {
  return a.resource_type === b.resource_type && a.resource_id === b.resource_id;
}

/** The kind that the service tells by the id alone. The longest prefix that fits decides. */
export function kindFromResourceId(
  resourceId: string,
  resourceType: RestrictionResourceType | undefined,
): string | undefined {
  const { kind_from_resource_id = {}, kind_from_id_prefix = {} } = resourceType ?? {};
  const own = Object.hasOwn(kind_from_resource_id, resourceId) && kind_from_resource_id[resourceId];
  if (own) return own;
  return Object.entries(kind_from_id_prefix)
    .toSorted(([a], [b]) => b.length - a.length)
    .find(([prefix]) => resourceId.startsWith(prefix))?.[1];
}

/** The kind that stands in the data of a listed resource. */
export function kindFromOption(
  data: unknown,
  { kind_from_option_field: field }: RestrictionResourceType,
): string | undefined {
  if (!field || typeof data !== "object" || data === null || !Object.hasOwn(data, field)) return undefined;
  const kind = (data as Readonly<Record<string, unknown>>)[field];
  return typeof kind === "string" && kind !== "" ? kind : undefined;
}

export function getResourceKind(
  { resource_id, resource_kind }: Pick<ResourceOverride, "resource_id" | "resource_kind">,
  resourceType: RestrictionResourceType | undefined,
): string | undefined {
  return kindFromResourceId(resource_id, resourceType) ?? (resource_kind || undefined);
}

/** The kind to store with a resource that is being added. */
export function kindOfNewResource(
  resourceType: RestrictionResourceType,
  resourceId: string,
  optionData: unknown,
): string | undefined {
  return kindFromResourceId(resourceId, resourceType) ?? kindFromOption(optionData, resourceType);
}

/** Whether nothing may be changed in the resource, whatever a policy says. */
export function isReadOnlyResource(
  override: Pick<ResourceOverride, "resource_id" | "resource_kind">,
  resourceType: RestrictionResourceType | undefined,
): boolean {
  const kind = getResourceKind(override, resourceType);
  return kind !== undefined && (resourceType?.read_only_kinds ?? []).includes(kind);
}

interface InheritedAccess {
  readonly access: AccessLevel;
  /** The name of the covering resource; null where the access is the system's. */
  readonly parentLabel: string | null;
}

/**
 * What a resource would get without its own override: the access of the closest resource that stands for all of its
 * kind, such as "All public channels", or else the system's.
 */
export function getCoveringResourceAccess(
  override: ResourceOverride,
  resourceOverrides: readonly ResourceOverride[],
  systemAccess: AccessLevel,
  resourceType: RestrictionResourceType | undefined,
): InheritedAccess {
  const covering = resourceType?.covering_resources ?? [];
  const kind = getResourceKind(override, resourceType);
  const ownSpecificity = covering.find(({ id }) => id === override.resource_id)?.specificity ?? 0;

  const [parent] = resourceOverrides
    .filter((other) => other.resource_type === override.resource_type && !isSameResource(other, override))
    .flatMap((other) => {
      const resource = covering.find(({ id }) => id === other.resource_id);
      const covers = resource && kind !== undefined && resource.kinds.includes(kind);
      return covers && resource.specificity > ownSpecificity
        ? [{ ...other, specificity: resource.specificity }]
        : [];
    })
    .toSorted((a, b) => a.specificity - b.specificity);

  if (!parent) return { access: systemAccess, parentLabel: null };
  return { access: parent.access, parentLabel: parent.resource_label ?? parent.resource_id };
}
