import type {
  EffectiveAccess,
  EffectiveRestrictionPolicy,
  EffectiveSystemRestriction,
  RestrictionSource,
  RestrictionSystemSchema,
} from "@/api/types";
import {
  accessLevelLabel,
  followsDefaultAccess,
  isLevelAccess,
} from "@/client/things/restriction/policy/access-levels";
import { effectiveAccess } from "@/client/things/restriction/policy/restriction-policy";
import {
  sortBySystemOrder,
  sortRestrictionSystems,
} from "@/client/things/restriction/policy/restriction-systems";

interface PolicyOverview {
  /** Those for which nothing but the default holds. */
  readonly defaultSystems: readonly RestrictionSystemSchema[];
  /** All others, each with its own access. */
  readonly ownSystems: readonly EffectiveSystemRestriction[];
}

/** Parts the systems into those that have the default access and those that don't. */
export function policyOverview(
  { default_access: defaultAccess, system_overrides: overrides = [] }: EffectiveRestrictionPolicy,
  systems: readonly RestrictionSystemSchema[],
): PolicyOverview {
  const overrideOf = new Map(overrides.map((override) => [override.key, override]));
  const isDefault = (system: RestrictionSystemSchema) => {
    const override = overrideOf.get(system.key);
    return override
      ? !isOwn(override, defaultAccess)
      : followsDefaultAccess(system, effectiveAccess(defaultAccess));
  };
  const closedSystems = systems
    .filter((system) => !overrideOf.has(system.key) && !isDefault(system))
    .map(({ key, label }) => ({ key, label, access: { value: "no_access" } as const }));
  return {
    defaultSystems: sortRestrictionSystems(systems.filter(isDefault)),
    ownSystems: sortBySystemOrder<EffectiveSystemRestriction>(
      [...overrides.filter((override) => isOwn(override, defaultAccess)), ...closedSystems],
      new Map(systems.map((system) => [system.key, system])),
      ({ key }) => key,
      ({ label }) => label,
    ),
  };
}

function isOwn(
  { access, resource_overrides = [] }: EffectiveSystemRestriction,
  defaultAccess: EffectiveAccess,
): boolean {
  return resource_overrides.length > 0 || !isSameAccess(access, defaultAccess);
}

/** Lists of actions are the same only in the same order. */
export function isSameAccess(a: EffectiveAccess, b: EffectiveAccess): boolean {
  return JSON.stringify(effectiveAccess(a)) === JSON.stringify(effectiveAccess(b));
}

/** A level as the schema calls it, or the actions that are allowed. Of those of MCP servers only the schema has names. */
export function accessText(
  { value }: EffectiveAccess,
  levels: readonly { readonly key: string; readonly label: string }[] = [],
  actions: readonly { readonly type: string; readonly label: string }[] = [],
): string {
  if (isLevelAccess(value)) return levels.find(({ key }) => key === value)?.label ?? accessLevelLabel(value);
  const labels = value.map(({ type, label }) => actions.find((each) => each.type === type)?.label ?? label);
  return labels.join(", ") || accessLevelLabel("no_access");
}

/** Whose restrictions an access comes from, each of them once. */
export function sourcesOf({ sources = [] }: EffectiveAccess): RestrictionSource[] {
  return [...new Map(sources.map(({ source }) => [`${source.kind}:${source.id}`, source])).values()];
}
