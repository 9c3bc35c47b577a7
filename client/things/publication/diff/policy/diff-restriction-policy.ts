/*
 * Works out which parts of a restriction policy differ from another one, and gives each side its
 * own marked rows. Both sides run through the same functions with the roles swapped: systems are
 * matched by key, then their resources by type and id. A mark sits either on a whole row that the
 * other side lacks, or on the access alone where both have the row. The order of systems,
 * resources and actions doesn't count as a difference.
 */
import type {
  AccessLevel,
  ResourceOverrideSnapshot,
  RestrictionPolicySnapshot,
  SystemOverrideSnapshot,
} from "@/api/types";
import type { DiffMark } from "@/client/things/publication/diff/diff-marker";

type Mark = DiffMark | undefined;

export interface ResourceOverrideRowData {
  readonly resource: ResourceOverrideSnapshot;
  /** Of the whole row. */
  readonly row: Mark;
  /** Of its access alone. */
  readonly access: Mark;
}

export interface SystemOverrideRow {
  readonly system: SystemOverrideSnapshot;
  readonly row: Mark;
  readonly access: Mark;
  readonly resources: readonly ResourceOverrideRowData[];
}

export interface PolicyDiffSide {
  readonly defaultAccess: Mark;
  readonly systems: readonly SystemOverrideRow[];
}

/**
 * A removed row appears only under previous and an added one only under proposed; a changed access
 * is marked in both.
 */
export interface PolicyDiff {
  readonly previous: PolicyDiffSide;
  readonly proposed: PolicyDiffSide;
}

export function diffRestrictionPolicy(
  previous: RestrictionPolicySnapshot,
  proposed: RestrictionPolicySnapshot,
): PolicyDiff {
  const sideOf = (
    own: RestrictionPolicySnapshot,
    other: RestrictionPolicySnapshot,
    mark: DiffMark,
  ): PolicyDiffSide => ({
    defaultAccess: isSameAccess(own.default_access, other.default_access) ? undefined : mark,
    systems: diffSystemOverrides(own.system_overrides, other.system_overrides, mark),
  });
  return { previous: sideOf(previous, proposed, "removed"), proposed: sideOf(proposed, previous, "added") };
}

/** A policy by itself, with nothing marked. */
export function plainPolicySide({ system_overrides }: RestrictionPolicySnapshot): PolicyDiffSide {
  // Set against itself, each system finds its own match and nothing differs, so "added" isn't
  // used. This relies on keys that don't repeat within a policy, as the lookup takes the first
  // match.
  return {
    defaultAccess: undefined,
    systems: diffSystemOverrides(system_overrides, system_overrides, "added"),
  };
}

/** One side's systems against the other's, in the order of the one. */
export function diffSystemOverrides(
  own: readonly SystemOverrideSnapshot[] = [],
  others: readonly SystemOverrideSnapshot[] = [],
  mark: DiffMark,
): SystemOverrideRow[] {
  return own.map((system) => {
    const { resource_overrides: resources = [] } = system;
    const other = others.find(({ key }) => key === system.key);
    if (!other) {
      // The mark on the system's row already covers its resources, so they carry none of their
      // own.
      const unmarked = resources.map((resource) => ({ resource, row: undefined, access: undefined }));
      return { system, row: mark, access: undefined, resources: unmarked };
    }
    return {
      system,
      row: undefined,
      access: isSameAccess(system.access, other.access) ? undefined : mark,
      resources: resources.map((resource) => diffResource(resource, other.resource_overrides, mark)),
    };
  });
}

function diffResource(
  resource: ResourceOverrideSnapshot,
  others: readonly ResourceOverrideSnapshot[] = [],
  mark: DiffMark,
): ResourceOverrideRowData {
  // Both parts have to match: the same id under another type is a different resource.
  const other = others.find(
    ({ resource_type, resource_id }) =>
      resource_type === resource.resource_type && resource_id === resource.resource_id,
  );
  if (!other) return { resource, row: mark, access: undefined };
  return { resource, row: undefined, access: isSameAccess(resource.access, other.access) ? undefined : mark };
}

/** Nothing said means full access. The order in which actions are listed means nothing. */
function isSameAccess(one: AccessLevel = "full_access", other: AccessLevel = "full_access"): boolean {
  // Sorting makes a copy, so the snapshot keeps its order. The lists merge, comment and comment,
  // merge give the same key, while an empty list gives "[]" and differs from full access.
  const keyOf = (access: AccessLevel) => JSON.stringify(Array.isArray(access) ? access.toSorted() : access);
  return keyOf(one) === keyOf(other);
}
