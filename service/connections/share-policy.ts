import type { RestrictionPolicyBody, SystemRestriction } from "@/api/types";

/** A share says something of its connection's one system, and denies everything else. */
export function sharePolicy(
  system: string,
  restriction: Pick<SystemRestriction, "access"> & Partial<SystemRestriction> = { access: "read_only" },
): RestrictionPolicyBody {
  return {
    version: 1,
    default_access: "no_access",
    system_overrides: [{ resource_overrides: [], ...restriction, system }],
  };
}
