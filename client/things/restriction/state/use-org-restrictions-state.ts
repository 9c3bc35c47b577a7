/*
 * Ties the restrictions editor to the two places where a policy is kept here, the organisation's
 * record and a group. Each of the two state hooks describes its place as a set of options, and
 * `useRestrictionState` builds the editor and the actions on whole policies from them. Ordinary
 * edits, a reset and a preset all end in the same `store` function, which sends a PATCH, throws on
 * an error and then brings the cached queries up to date.
 */
import type {
  Group,
  LabelledRestrictionPolicy,
  OrganizationRestrictionsUpdate,
  RestrictionPolicyBody,
} from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { outlivesPage } from "@/client/core/api/outlives-page";
import { apiQueryOptions, appQueryClient, useApiQuery } from "@/client/core/api/queries";
import { refreshGroups } from "@/client/core/queries/refresh-groups";
import {
  policiesEqual,
  policyFromLabelledWire,
  type RestrictionPolicy,
  serializeRestrictionPolicy,
} from "@/client/things/restriction/policy/restriction-policy";
import { invalidateEffectivePolicies } from "./effective-policies";
import { type RestrictionsEdits, useRestrictionsEditor } from "./use-restrictions-editor";

type Stored = LabelledRestrictionPolicy | null | undefined;

/**
 * Made from the same method and path that `useOrganizationRestrictions` reads, so that cancelling,
 * writing and invalidating meet the entry it shows.
 */
const ORGANIZATION_KEY = apiQueryOptions("get", "/restrictions/organization").queryKey;

/** Sends the whole policy; null goes back to the default. */
type StorePolicy = (policy: RestrictionPolicyBody | null, signal: AbortSignal) => Promise<void>;

interface RestrictionState extends RestrictionsEdits {
  readonly state: RestrictionPolicy;
  /** Nothing of its own is stored, and nothing was edited. */
  readonly isDefault: boolean;
  /**
   * False for a missing policy, even while the editor shows the default.
   */
  readonly matchesPolicy: (policy: Stored) => boolean;
  readonly resetToDefault: () => Promise<void>;
  /** Replaces everything by a stored policy, such as a preset. */
  readonly applyPreset: (preset: LabelledRestrictionPolicy) => Promise<void>;
}

export function useOrganizationRestrictions() {
  return useApiQuery("get", "/restrictions/organization");
}

/** One of the organisation's policies. `memberName` is where its record keeps it. */
export function useOrgRestrictionsState(
  storedPolicy: Stored,
  memberName: keyof OrganizationRestrictionsUpdate,
  defaultPolicy: Stored,
  hasPersistedOverride: boolean,
): RestrictionState {
  return useRestrictionState({
    storedPolicy,
    defaultPolicy,
    hasPersistedOverride,
    syncKey: memberName,
    // Nobody waits for this; the new answer arrives through the query.
    readAgain: () => void appQueryClient.invalidateQueries({ queryKey: ORGANIZATION_KEY }),
    async store(policy, signal) {
      // An answer from before the change would show the policy as it was.
      void appQueryClient.cancelQueries({ queryKey: ORGANIZATION_KEY });
      // Only the named member is in the body: with "policy" and null it is { policy: null }, and
      // the record's other policies are not mentioned.
      const { data, error } = await apiClient.PATCH("/restrictions/organization", {
        body: { [memberName]: policy },
        signal,
        keepalive: outlivesPage({ policy }),
      });
      // Thrown so that the caller learns of the failure, and before the cache is touched, which
      // then keeps the last good record.
      if (error) throw error;
      // The answer has the form of the record that is read, so it takes its place without another
      // request.
      appQueryClient.setQueryData(ORGANIZATION_KEY, data);
      await invalidateEffectivePolicies();
    },
  });
}

/** A group's own policy, which begins as a copy of the organisation's. */
export function useGroupRestrictionsState(
  groupId: string,
  groupPolicy: Group["policy"],
  organizationPolicy: Stored,
): RestrictionState {
  // A group without a policy of its own shows the organisation's, but does not count as having an
  // override. Its first saved edit stores a whole policy on the group.
  return useRestrictionState({
    storedPolicy: groupPolicy ?? organizationPolicy,
    defaultPolicy: organizationPolicy,
    hasPersistedOverride: Boolean(groupPolicy),
    syncKey: `group:${groupId}`,
    readAgain: () => void refreshGroups(),
    async store(policy, signal) {
      const { error } = await apiClient.PATCH("/groups/{group_id}", {
        params: { path: { group_id: groupId } },
        body: { policy },
        signal,
        keepalive: outlivesPage({ policy }),
      });
      if (error) throw error;
      // Storing counts as finished only when both refreshes are, so the group's new policy and the
      // effective ones are asked for together.
      await Promise.all([refreshGroups(), invalidateEffectivePolicies()]);
    },
  });
}

interface RestrictionStateOptions {
  readonly storedPolicy: Stored;
  readonly defaultPolicy: Stored;
  /**
   * Kept apart from the comparison of contents: a stored policy that happens to equal the default
   * is still one of its own.
   */
  readonly hasPersistedOverride: boolean;
  /**
   * Another key makes the editor start over. The "group:" prefix keeps a group's key apart from
   * the organisation's member names.
   */
  readonly syncKey: string;
  readonly readAgain: () => void;
  readonly store: StorePolicy;
}

function useRestrictionState({
  storedPolicy,
  defaultPolicy,
  hasPersistedOverride,
  syncKey,
  readAgain,
  store,
}: RestrictionStateOptions): RestrictionState {
  // `replacePolicy` is taken out of the spread, so callers replace a policy only by way of a reset
  // or a preset.
  const { replacePolicy, ...editor } = useRestrictionsEditor({
    initialPolicy: storedPolicy,
    onSave: store,
    readAgain,
    syncKey,
  });
  const defaultState = policyFromLabelledWire(defaultPolicy);
  return {
    ...editor,
    isDefault: !hasPersistedOverride && policiesEqual(editor.state, defaultState),
    matchesPolicy: (policy) => Boolean(policy) && policiesEqual(editor.state, policyFromLabelledWire(policy)),
    // Shows the default policy but sends null, so that nothing of its own stays stored. Sending
    // the default's contents would leave an override that no longer follows the default.
    resetToDefault: () =>
      replacePolicy(defaultState, (signal) => store(null, signal), "Failed to reset restrictions"),
    // What is shown and what is sent come from the same converted policy, so the two cannot
    // differ.
    applyPreset(preset) {
      const policy = policyFromLabelledWire(preset);
      const body = serializeRestrictionPolicy(policy);
      return replacePolicy(policy, (signal) => store(body, signal), "Failed to apply restriction preset");
    },
  };
}
