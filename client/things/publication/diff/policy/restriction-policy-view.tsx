/*
 * Draws a policy as its default access and a list of systems, each with its resource overrides,
 * and puts marks where a comparison found differences. Without a comparison the policy is first
 * turned into rows that carry no marks, so both cases take the same path. Each system looks up the
 * names of its actions in the restrictions schema and hands them down to its resources.
 */
import type { RestrictionPolicySnapshot } from "@/api/types";
import { DiffMarker } from "@/client/things/publication/diff/diff-marker";
import { useRestrictionsSchema } from "@/client/things/restriction/editors/use-restrictions-schema";
import {
  type PolicyDiffSide,
  plainPolicySide,
  type ResourceOverrideRowData,
  type SystemOverrideRow,
} from "./diff-restriction-policy";
import { formatAccessLevel } from "./format-access-level";

interface RestrictionPolicyViewProps {
  readonly policy: RestrictionPolicySnapshot;
  /** What is marked in it, beside another one. */
  readonly diff?: PolicyDiffSide;
}

/** What an automation may do in connected systems. */
export function RestrictionPolicyView({
  policy,
  diff = plainPolicySide(policy),
}: RestrictionPolicyViewProps) {
  // The rows come from the diff, while the text of the default access comes from the policy. A
  // caller that passes both has to pass the side that belongs to this policy.
  const { defaultAccess, systems } = diff;
  return (
    <div className="flex flex-col gap-1.5">
      <p>
        Default:{" "}
        <DiffMarker marker={defaultAccess}>
          <strong className="font-medium">{formatAccessLevel(policy.default_access)}</strong>
        </DiffMarker>
      </p>
      {systems.length === 0 ? (
        <p className="text-secondary-foreground text-xs">No system-specific overrides</p>
      ) : (
        <ul className="flex list-disc flex-col gap-1 pl-4">
          {systems.map((row) => (
            <SystemItem key={row.system.key} {...row} />
          ))}
        </ul>
      )}
    </div>
  );
}

function SystemItem({ system, row, access, resources }: SystemOverrideRow) {
  // Looked up once for the system and shared with its resource rows, whose actions are named from
  // the same map.
  const actionLabels = useActionLabels(system.key);
  return (
    <li>
      <DiffMarker marker={row} block>
        {system.label ?? system.key}:{" "}
        <DiffMarker marker={access}>{formatAccessLevel(system.access, actionLabels)}</DiffMarker>
        {resources.length > 0 && (
          <ul className="flex list-disc flex-col gap-1 pl-4">
            {resources.map((resource) => (
              <ResourceOverrideRow
                key={`${resource.resource.resource_type}:${resource.resource.resource_id}`}
                {...resource}
                actionLabels={actionLabels}
              />
            ))}
          </ul>
        )}
      </DiffMarker>
    </li>
  );
}

interface ResourceOverrideRowProps extends ResourceOverrideRowData {
  readonly actionLabels: ReadonlyMap<string, string>;
}

/**
 * The outer marker covers a resource that only this side has, the inner one an access that
 * differs. The comparison sets at most one of them.
 */
function ResourceOverrideRow({ resource, row, access, actionLabels }: ResourceOverrideRowProps) {
  // An empty label falls back to the id just as a missing one does. The id is shown in brackets
  // either way, which tells apart resources with the same label.
  const { resource_type, resource_id, resource_label } = resource;
  return (
    <li>
      <DiffMarker marker={row} block>
        <strong className="font-medium">{resource_label || resource_id}</strong>{" "}
        <span className="text-secondary-foreground">
          ({resource_type} · {resource_id}):{" "}
          <DiffMarker marker={access}>{formatAccessLevel(resource.access, actionLabels)}</DiffMarker>
        </span>
      </DiffMarker>
    </li>
  );
}

/**
 * Maps the action types of one system to their labels. While the schema isn't there, or doesn't
 * know the system, the map is empty and the access is shown with the raw types.
 */
function useActionLabels(systemKey: string): ReadonlyMap<string, string> {
  const { data } = useRestrictionsSchema();
  const system = data?.data.systems?.find(({ key }) => key === systemKey);
  return new Map(system?.action_types?.map(({ type, label }) => [type, label]));
}
