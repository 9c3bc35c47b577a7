/*
 * Merges the policies of a person's organisation and groups into the one that holds for them.
 * `effectivePolicy` first gathers the stored policies with their sources, then settles the
 * default, each named system and each named resource separately through `pick`. `candidates`
 * collects what the policies say on one such point, and `mostPermissive` chooses among them by the
 * rank that `openness` gives. Everything is computed anew from the store on each call.
 */
import type {
  AccessLevel,
  EffectiveAccess,
  EffectiveRestrictionPolicy,
  ResourceRestriction,
  RestrictionPolicyBody,
  RestrictionSource,
  SystemRestriction,
} from "@/api/types";
import type { Store } from "../store/store";
import { groups } from "./groups";
import { organizations } from "./organizations";
import type { Person } from "./people";
import { requiredSystems } from "./restriction-systems";
import { labelledActions, resourceLabel, storedPolicy, systemLabel } from "./restrictions";

interface SourcedPolicy {
  readonly source: RestrictionSource;
  readonly policy: RestrictionPolicyBody;
}

/**
 * Reads one point of a policy; undefined means that the policy says nothing of it, which is not
 * the same as denying it.
 */
type ReadAccess = (policy: RestrictionPolicyBody) => AccessLevel | undefined;

interface Candidate {
  readonly source: RestrictionSource;
  readonly access: AccessLevel;
}

/**
 * What the assistant may do on its own for a person. Where a group of theirs says something of the default, a system
 * or a resource, that replaces what the organisation says of the same; of several groups the most permissive counts.
 */
export function effectivePolicy(store: Store, person: Person): EffectiveRestrictionPolicy | null {
  const organization = sourced(store, "organization", organizations(store).get(person.organization_id));
  const fromGroups = groups(store)
    .list()
    .filter(({ member_ids }) => member_ids.includes(person.id))
    .flatMap((group) => sourced(store, "user_group", group));
  // The organisation comes first, so a resource that it and a group both name keeps the
  // organisation's other fields. Its access is picked anew in any case.
  const all = [...organization, ...fromGroups];
  // Without a policy the answer is null, and the systems with access of their own aren't listed
  // either.
  if (all.length === 0) return null;

  // A group's word replaces the organisation's even when it is stricter: `read_only` from a group
  // beats `full_access` from the organisation. This is decided point by point, so a group that
  // names a system but not one of its resources leaves that resource to the organisation.
  const pick = (systemKey: string, read: ReadAccess) => {
    const found = candidates(fromGroups, read);
    return mostPermissive(systemKey, found.length > 0 ? found : candidates(organization, read));
  };
  const systemOf = (policy: RestrictionPolicyBody, key: string) =>
    policy.system_overrides.find(({ system }) => system === key);
  const systemKeys = new Set(
    all.flatMap(({ policy }) => policy.system_overrides.map(({ system }) => system)),
  );

  const restrictedSystems = [...systemKeys].map((key) => ({
    key,
    label: systemLabel(store, person.organization_id, key),
    access: pick(key, (policy) => systemOf(policy, key)?.access),
    resource_overrides: resourcesOf(all.flatMap(({ policy }) => systemOf(policy, key) ?? [])).map(
      (resource) => ({
        ...resource,
        resource_label: resourceLabel(store, person.organization_id, resource),
        access: pick(
          key,
          (policy) =>
            systemOf(policy, key)?.resource_overrides.find((other) => isSameResource(other, resource))
              ?.access,
        ),
      }),
    ),
  }));
  // Systems that never follow the default access have their own while no policy names them.
  const ownAccess = requiredSystems()
    .filter(({ key }) => !systemKeys.has(key))
    .map(({ key, label, initial_access }) => ({
      key,
      label,
      access: { value: initial_access ?? "no_access", sources: [] },
      resource_overrides: [],
    }));

  return {
    default_access: pick("", (policy) => policy.default_access),
    system_overrides: [...ownAccess, ...restrictedSystems],
  };
}

function sourced(
  store: Store,
  kind: RestrictionSource["kind"],
  owner: { readonly id: string; readonly name: string } | undefined,
): SourcedPolicy[] {
  const policy = owner && storedPolicy(store, owner.id);
  // A list of one or none, so that a missing owner or policy simply vanishes when the lists are
  // joined.
  return policy ? [{ source: { kind, id: owner.id, name: owner.name }, policy }] : [];
}

function candidates(policies: readonly SourcedPolicy[], read: ReadAccess): Candidate[] {
  return policies.flatMap(({ source, policy }) => {
    const access = read(policy);
    return access === undefined ? [] : [{ source, access }];
  });
}

/** From closed to open. A list of actions may hold some that change things. */
const ORDER = ["no_access", "read_only", "actions", "trusted_sources", "org_default", "full_access"];

/**
 * The rank is the position in `ORDER`: `read_only` gives 1, a list with actions 2, and an empty
 * list 0, like `no_access`. A level missing from `ORDER` would give -1 and rank below them all.
 */
export function openness(access: AccessLevel): number {
  if (!Array.isArray(access)) return ORDER.indexOf(access);
  return ORDER.indexOf(access.length > 0 ? "actions" : "no_access");
}

/**
 * All candidates of the highest rank win together and are all named as sources. With no candidates
 * there is no winner, and the value is built from an empty list of actions.
 */
function mostPermissive(systemKey: string, found: readonly Candidate[]): EffectiveAccess {
  const most = Math.max(...found.map(({ access }) => openness(access)));
  const winners = found.filter(({ access }) => openness(access) === most);
  const sources = winners.map(({ source }) => ({ source }));
  // A plain level and a list can tie, as `no_access` and an empty list do at 0; the plain level is
  // then the answer.
  const level = winners.flatMap(({ access }) => (Array.isArray(access) ? [] : [access]))[0];
  if (level) return { value: level, sources };
  // What one group allows and what another allows, both are allowed.
  const actions = new Set(winners.flatMap(({ access }) => access));
  return { value: labelledActions(systemKey, [...actions]), sources };
}

/** Each resource once, whoever restricts it. */
function resourcesOf(systems: readonly SystemRestriction[]): ResourceRestriction[] {
  const resources = systems.flatMap(({ resource_overrides }) => resource_overrides);
  // Compares by position: a resource stays only where it is the first of its kind, so order is
  // kept.
  return resources.filter((resource, index) => {
    return resources.findIndex((other) => isSameResource(other, resource)) === index;
  });
}

function isSameResource(a: ResourceRestriction, b: ResourceRestriction): boolean {
  return a.resource_type === b.resource_type && a.resource_id === b.resource_id;
}
