import type { AccessLevel, EffectiveRestrictionPolicy, RestrictionPolicyBody } from "@/api/types";
import { effectivePolicy } from "../records/effective-restrictions";
import type { DescribedTool } from "../records/mcp-descriptions";
import type { Person } from "../records/people";
import { resourceName } from "../records/restrictions";
import type { Store } from "../store/store";

/** What a policy says of one system, and of single things in it. */
export interface SystemAccess {
  readonly access: AccessLevel;
  readonly resources: readonly {
    readonly type: string;
    /** A call may name the thing by its id or by its name. */
    readonly names: readonly string[];
    readonly access: AccessLevel;
  }[];
}

/** What the assistant may do in a system on its own for a person. */
export function personalAccess(store: Store, person: Person, systemKey: string): SystemAccess {
  const policy = effectivePolicy(store, person);
  const system = policy?.system_overrides?.find(({ key }) => key === systemKey);
  const fallback = levelsOf(policy?.default_access);
  return {
    access: system ? levelsOf(system.access) : fallback,
    resources: (system?.resource_overrides ?? []).map(({ resource_type, resource_id, access }) => ({
      type: resource_type,
      names: [resource_id, resourceName(store, person.organization_id, { resource_id }) ?? resource_id],
      access: levelsOf(access),
    })),
  };
}

/** What a share lets others do. */
export function shareAccess(
  store: Store,
  organizationId: string,
  policy: RestrictionPolicyBody,
  systemKey: string,
): SystemAccess {
  const system = policy.system_overrides.find(({ system }) => system === systemKey);
  return {
    access: system?.access ?? policy.default_access,
    resources: (system?.resource_overrides ?? []).map((resource) => ({
      type: resource.resource_type,
      names: [resource.resource_id, resourceName(store, organizationId, resource) ?? resource.resource_id],
      access: resource.access,
    })),
  };
}

/** Whether a tool is any use at all: somewhere in the system it may be called. */
export function mayOffer({ access, resources }: SystemAccess, tool: DescribedTool): boolean {
  return [access, ...resources.map((resource) => resource.access)].some((each) => allows(each, tool));
}

/**
 * Whether a call may be made. What a policy says of a single thing holds when the call names it as the policy does, in a
 * field that the tool takes: servers overlook others. Else the call could mean any of them, and all must allow it. So
 * they must when it also names something that the policy doesn't know: that may lie in any of them.
 */
export function mayCall(
  { access, resources }: SystemAccess,
  tool: DescribedTool,
  input: Readonly<Record<string, unknown>>,
): boolean {
  const fields = Object.keys(tool.input_schema.properties ?? {});
  const named = resources.filter(
    ({ type, names }) => fields.includes(type) && names.some((name) => name === input[type]),
  );
  const known = new Set<unknown>(named.flatMap(({ names }) => names));
  const isClear = !namesMore(input, known);
  const possible = resources.filter(
    ({ type }) => !isClear || !named.some((resource) => resource.type === type),
  );
  const here = named.length > 0 && isClear ? named.map((resource) => resource.access) : [access];
  return [...here, ...possible.map((resource) => resource.access)].every((each) => allows(each, tool));
}

/** Numbers, paths and the like count within what is named beside them. */
const NAMING_FIELD = /(^|_)(ids?|identifier|key|uuid|url|uri)$|[a-z](Ids?|Identifier|Key|Uuid|Url|Uri)$/;
/** As issues and pages are called: ABC-12, a UUID, an address. */
const NAMING_VALUE = /^([A-Za-z][A-Za-z0-9]*-\d+|[\da-f]{8}-[\da-f-]{27}|https?:\S+|[a-z]+_[\da-zA-Z]{8,})$/;

/** Whether a call's input, however deep, names anything else than what is known. */
function namesMore(input: unknown, known: ReadonlySet<unknown>, field = ""): boolean {
  if (input === null || input === "" || known.has(input)) return false;
  if (Array.isArray(input)) return input.some((entry) => namesMore(entry, known, field));
  if (typeof input === "object") {
    return Object.entries(input).some(([name, value]) => namesMore(value, known, name));
  }
  if (typeof input === "string" && NAMING_VALUE.test(input.trim())) return true;
  return typeof input !== "boolean" && NAMING_FIELD.test(field);
}

function allows(access: AccessLevel, { name, annotations }: DescribedTool): boolean {
  if (Array.isArray(access)) return access.includes(name);
  return access === "full_access" || (access === "read_only" && annotations?.read_only_hint === true);
}

type Effective = EffectiveRestrictionPolicy["default_access"];

function levelsOf(effective: Effective | undefined): AccessLevel {
  const value = effective?.value ?? "full_access";
  return Array.isArray(value) ? value.map(({ type }) => type) : value;
}
