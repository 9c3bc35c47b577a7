/*
 * Puts systems, and whatever belongs to them, in one shared order, and builds a schema entry out
 * of a stored policy for a system that has none. The sorting functions all end in the same
 * comparison, so lists of systems and lists of overrides agree. They return new arrays and leave
 * their input as it was.
 */
import type {
  AccessLevelOption,
  LabelledAccess,
  LabelledResourceRestriction,
  LabelledRestrictionPolicy,
  RestrictionResourceType,
  RestrictionSystemSchema,
} from "@/api/types";
import { isLevelAccess } from "./access-levels";
import type { SystemOverride } from "./restriction-policy";

type SystemPlace = Pick<RestrictionSystemSchema, "label" | "korvel_native">;
type SystemsByKey = ReadonlyMap<string, RestrictionSystemSchema>;

/** Our own systems first, then by name. */
export function sortRestrictionSystems<System extends SystemPlace>(systems: readonly System[]): System[] {
  return systems.toSorted(compareSystems);
}

/** Sorts whatever belongs to systems in the order of those. */
export function sortBySystemOrder<Item>(
  items: readonly Item[],
  systemsByKey: SystemsByKey,
  keyOf: (item: Item) => string,
  labelOf: (item: Item) => string,
): Item[] {
  // An item whose system isn't in the map is placed by its own label and counts as not native.
  const placeOf = (item: Item): SystemPlace => systemsByKey.get(keyOf(item)) ?? { label: labelOf(item) };
  return items.toSorted((a, b) => compareSystems(placeOf(a), placeOf(b)));
}

export function sortSystemOverrides(
  overrides: readonly SystemOverride[],
  systemsByKey: SystemsByKey,
): SystemOverride[] {
  return sortBySystemOrder(
    overrides,
    systemsByKey,
    ({ systemKey }) => systemKey,
    ({ systemLabel }) => systemLabel,
  );
}

/**
 * A native a against another b gives 0 - 1 = -1 and comes first; equal flags give 0, so the labels
 * decide.
 */
function compareSystems(a: SystemPlace, b: SystemPlace): number {
  return (
    Number(b.korvel_native ?? false) - Number(a.korvel_native ?? false) || a.label.localeCompare(b.label)
  );
}

/** Describes a system that the schema no longer lists by what the stored policy says of it. */
export function schemaSystemFromPolicy(
  { systemKey }: Pick<SystemOverride, "systemKey">,
  storedPolicy?: LabelledRestrictionPolicy | null,
): RestrictionSystemSchema {
  // Without a match the key serves as the label, and both levels and resource types stay empty.
  const stored = storedPolicy?.system_overrides?.find(({ key }) => key === systemKey);
  const resources = stored?.resource_overrides ?? [];
  return {
    key: systemKey,
    label: stored?.label ?? systemKey,
    icon_url: stored?.icon_url ?? null,
    icon_url_dark: stored?.icon_url_dark ?? null,
    description: null,
    connected: false,
    required: false,
    initial_access: null,
    access_levels: stored ? levelsOf([stored.access, ...resources.map(({ access }) => access)]) : [],
    resource_types: resources.map(resourceTypeOf),
    action_types: [],
  };
}

function levelsOf(accesses: readonly LabelledAccess[]): AccessLevelOption[] {
  // The map keeps one option a key: read_only, no_access, read_only become two, in order of first
  // appearance, with the last label given for each.
  const levels = new Map(accesses.filter(isLevelAccess).map((level) => [level.key, level.label]));
  return [...levels].map(([key, label]) => ({ key, label, description: null, grants_write_actions: false }));
}

/**
 * With no kinds or covering resources here, a resource's kind comes from its override alone, and
 * its inherited access is the system's.
 */
function resourceTypeOf(resource: LabelledResourceRestriction): RestrictionResourceType {
  return {
    type: resource.resource_type,
    label: resource.resource_type,
    description: null,
    icon: null,
    icon_url: resource.resource_image_url ?? null,
    input_type: "string",
    options_endpoint: null,
    options_endpoint_params: null,
    allow_custom_resource_ids: false,
    covering_resources: [],
    kind_from_resource_id: {},
    kind_from_id_prefix: {},
    kind_from_option_field: null,
  };
}
