/*
 * Turns a restriction policy into a snapshot and back. On the way there, labels for systems and
 * resources are looked up in the store, so the snapshot can be shown without it. On the way back
 * the labels are dropped, `key` becomes `system` again, and the ids alone decide what the policy
 * covers.
 */
import type { RestrictionPolicyBody, RestrictionPolicySnapshot } from "@/api/types";
import type { Store } from "../store/store";
import { resourceLabel, systemLabel } from "./restrictions";

/** A policy with the names of that moment. An automation without one may do everything. */
export function policySnapshot(
  store: Store,
  organizationId: string,
  policy: RestrictionPolicyBody | undefined,
): RestrictionPolicySnapshot {
  return {
    default_access: policy?.default_access ?? "full_access",
    system_overrides: (policy?.system_overrides ?? []).map(({ system, access, resource_overrides }) => ({
      key: system,
      label: systemLabel(store, organizationId, system),
      access,
      resource_overrides: resource_overrides.map(({ resource_type, resource_id, access: level }) => ({
        resource_type,
        resource_id,
        resource_label: resourceLabel(store, organizationId, { resource_id }),
        access: level,
      })),
    })),
  };
}

/** The policy behind it, as it holds for what people install. */
export function policyOfSnapshot({
  default_access = "full_access",
  system_overrides = [],
}: RestrictionPolicySnapshot): RestrictionPolicyBody {
  // The defaults above replace only undefined, while `??` on a resource's level replaces null as
  // well. Either way a missing level becomes "full_access".
  return {
    version: 1,
    default_access,
    system_overrides: system_overrides.map(({ key, access = "full_access", resource_overrides = [] }) => ({
      system: key,
      access,
      resource_overrides: resource_overrides.map(({ resource_type, resource_id, access: level }) => ({
        resource_type,
        resource_id,
        access: level ?? "full_access",
      })),
    })),
  };
}
