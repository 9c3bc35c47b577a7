/*
 * Adapts the general editor row for system restrictions to a share, which has exactly one system.
 * The row's events are turned into functions from one restriction to the next and passed up
 * unapplied, so the receiver can run them on a newer restriction than the one rendered here.
 * Warnings and labels are worked out from the restriction and the stored policy.
 */
import type { LabelledRestrictionPolicy, RestrictionSystemSchema } from "@/api/types";
import {
  getAllowsNothingWarning,
  shareRestrictionPolicy,
} from "@/client/connections/sharing/model/share-restriction";
import { SystemRestrictionRow } from "@/client/things/restriction/editors/system-restriction-row";
import {
  withoutResource,
  withResource,
  withResourceAccess,
  withSystemAccess,
} from "@/client/things/restriction/policy/edit-policy";
import type {
  RestrictionPolicy,
  SystemOverride,
} from "@/client/things/restriction/policy/restriction-policy";
import { schemaSystemFromPolicy } from "@/client/things/restriction/policy/restriction-systems";

interface ShareRestrictionProps {
  /** As stored: it names what the schema doesn't list. */
  readonly policy: LabelledRestrictionPolicy;
  readonly restriction: SystemOverride;
  /**
   * When this is missing, a description is derived from the restriction and the stored policy
   * instead.
   */
  readonly system: RestrictionSystemSchema | undefined;
  readonly isFallback: boolean;
  readonly disabledReason: string | null;
  /** Told how to change the restriction, whatever it is by then. */
  readonly onChange: (change: (restriction: SystemOverride) => SystemOverride) => void;
}

/** What the assistant may do for those who use a share. */
export function ShareRestriction({
  policy,
  restriction,
  system,
  isFallback,
  disabledReason,
  onChange,
}: ShareRestrictionProps) {
  // The policy helpers find the override to change by this key, so it must match that of the
  // restriction the change later runs on.
  const { systemKey } = restriction;
  // The shared helpers work on whole policies, so the restriction is wrapped in a policy of its
  // own, changed there and taken out again.
  const change = (changePolicy: (policy: RestrictionPolicy) => RestrictionPolicy) =>
    onChange((current) => {
      // Should a helper return a policy without overrides, the default keeps the restriction as it
      // was, because a share can't go without one.
      const [changed = current] = changePolicy(shareRestrictionPolicy(current)).systemOverrides;
      return changed;
    });
  return (
    <div className="-mb-3 flex min-w-0 flex-col">
      <h3 className="font-medium text-sm">Access restrictions</h3>
      <SystemRestrictionRow
        restriction={restriction}
        schema={system ?? schemaSystemFromPolicy(restriction, policy)}
        isFallback={isFallback}
        warning={getAllowsNothingWarning(restriction)}
        disabled={disabledReason !== null}
        disabledTooltip={disabledReason}
        onAccessChange={(access) => change((policy) => withSystemAccess(policy, systemKey, access))}
        onAddResourceOverride={(resource) => change((policy) => withResource(policy, systemKey, resource))}
        onUpdateResourceOverrideAccess={(resource_type, resource_id, access) =>
          change((policy) => withResourceAccess(policy, systemKey, { resource_type, resource_id }, access))
        }
        onRemoveResourceOverride={(resource_type, resource_id) =>
          change((policy) => withoutResource(policy, systemKey, { resource_type, resource_id }))
        }
      />
    </div>
  );
}
