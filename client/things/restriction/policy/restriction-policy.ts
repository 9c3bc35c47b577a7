import type {
  AccessLevel,
  EffectiveAccess,
  EffectiveRestrictionPolicy,
  LabelledAccess,
  LabelledRestrictionPolicy,
  ResourceRestriction,
  RestrictionPolicyBody,
  StoredRestrictionPolicy,
} from "@/api/types";

/** What the assistant may do on its own in connected systems, as editors hold it. */
export interface RestrictionPolicy {
  /** Of every system without an override that follows it. */
  readonly defaultAccess: AccessLevel;
  /** At most one a system, in the order in which they were added. */
  readonly systemOverrides: readonly SystemOverride[];
}

export interface SystemOverride {
  readonly systemKey: string;
  readonly systemLabel: string;
  readonly systemIconUrl: string | null;
  readonly access: AccessLevel;
  /** At most one a resource. */
  readonly resource_overrides: readonly ResourceOverride[];
}

/** A resource is a thing of the system, all things of some kind, or a pattern that somebody typed. */
export interface ResourceOverride extends Readonly<Required<ResourceRestriction>> {
  readonly resource_label: string | null;
}

const UNRESTRICTED: RestrictionPolicy = { defaultAccess: "full_access", systemOverrides: [] };

/** Reads a stored policy in whichever form it comes. */
export function readRestrictionPolicy(policy: StoredRestrictionPolicy | null | undefined): RestrictionPolicy {
  return isValueForm(policy) ? policyFromValueWire(policy) : policyFromLabelledWire(policy);
}

export function policyFromLabelledWire(
  policy: LabelledRestrictionPolicy | null | undefined,
): RestrictionPolicy {
  return readPolicy(policy, policy?.default_access?.key, labelledAccess);
}

function policyFromValueWire(policy: EffectiveRestrictionPolicy | null | undefined): RestrictionPolicy {
  return readPolicy(policy, policy && effectiveAccess(policy.default_access), effectiveAccess);
}

/** The form in which every policy is sent. */
export function serializeRestrictionPolicy(policy: RestrictionPolicy): RestrictionPolicyBody {
  return {
    version: 1,
    default_access: policy.defaultAccess,
    system_overrides: policy.systemOverrides.map(({ systemKey, access, resource_overrides }) => ({
      system: systemKey,
      access,
      resource_overrides: resource_overrides.map(({ resource_label: _, ...resource }) => resource),
    })),
  };
}

/** Whether both allow the same: names, pictures and the order of action types don't count. */
export function policiesEqual(a: RestrictionPolicy, b: RestrictionPolicy): boolean {
  return (
    isSame(a.defaultAccess, b.defaultAccess) &&
    a.systemOverrides.length === b.systemOverrides.length &&
    a.systemOverrides.every((system, index) => {
      const other = b.systemOverrides[index];
      return system === other || isSame(rulesOf(system), other && rulesOf(other));
    })
  );
}

export function effectiveAccess({ value }: EffectiveAccess): AccessLevel {
  return Array.isArray(value) ? value.map(({ type }) => type) : value;
}

function labelledAccess(access: LabelledAccess): AccessLevel {
  return Array.isArray(access) ? access.map(({ type }) => type) : access.key;
}

function isValueForm(
  policy: StoredRestrictionPolicy | null | undefined,
): policy is EffectiveRestrictionPolicy {
  return policy?.default_access !== undefined && "value" in policy.default_access;
}

type WireResource<Access> = Pick<ResourceOverride, "resource_type" | "resource_id"> &
  Partial<ResourceOverrideDetails> & { readonly access: Access };
type ResourceOverrideDetails = Omit<ResourceOverride, "resource_type" | "resource_id" | "access">;

interface WireSystem<Access> {
  readonly key: string;
  readonly label: string;
  readonly icon_url?: string | null;
  readonly access: Access;
  readonly resource_overrides?: readonly WireResource<Access>[];
}

/** What both stored forms have in common. */
interface WirePolicy<Access> {
  readonly system_overrides?: readonly WireSystem<Access>[];
}

function readPolicy<Access>(
  policy: WirePolicy<Access> | null | undefined,
  defaultAccess: AccessLevel | null | undefined,
  readAccess: (access: Access) => AccessLevel,
): RestrictionPolicy {
  return {
    defaultAccess: defaultAccess ?? UNRESTRICTED.defaultAccess,
    systemOverrides: (policy?.system_overrides ?? []).map((system) => {
      const override = alreadyRead.get(system) ?? readSystem(system, readAccess);
      alreadyRead.set(system, override);
      return override;
    }),
  };
}

/**
 * The cache of answers keeps the records that a newer answer repeats. Those are the same overrides then, whose rows
 * needn't be drawn again, and every group that starts from the organisation's policy shares them.
 */
const alreadyRead = new WeakMap<object, SystemOverride>();

function readSystem<Access>(
  system: WireSystem<Access>,
  readAccess: (access: Access) => AccessLevel,
): SystemOverride {
  return {
    systemKey: system.key,
    systemLabel: system.label,
    systemIconUrl: system.icon_url ?? null,
    access: readAccess(system.access),
    resource_overrides: (system.resource_overrides ?? []).map((resource) => ({
      resource_type: resource.resource_type,
      resource_id: resource.resource_id,
      resource_label: resource.resource_label ?? null,
      resource_icon: resource.resource_icon ?? null,
      resource_image_url: resource.resource_image_url ?? null,
      resource_url: resource.resource_url ?? null,
      resource_kind: resource.resource_kind ?? null,
      access: readAccess(resource.access),
    })),
  };
}

function rulesOf({ systemKey, access, resource_overrides }: SystemOverride) {
  return [
    systemKey,
    inOrder(access),
    resource_overrides.map((resource) => [
      resource.resource_type,
      resource.resource_id,
      inOrder(resource.access),
    ]),
  ];
}

function inOrder(access: AccessLevel): AccessLevel {
  return Array.isArray(access) ? access.toSorted() : access;
}

function isSame(a: unknown, b: unknown): boolean {
  return JSON.stringify(a) === JSON.stringify(b);
}
