/*
 * Shows one system of a policy as a row: its name, badges, a select for its access, the overrides
 * of its resources and a picker for adding more. The row keeps no state of its own; it draws what
 * the props hold and hands changes to the callbacks, so a change shows only once new props carry
 * it. The warning is worked out at each render from the same surroundings that are passed on to
 * the resource rows.
 */
import type { AccessLevel, RestrictionSystemSchema } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import type { OverrideWarning } from "@/client/things/restriction/policy/override-warning";
import type { ResourceOverride, SystemOverride } from "@/client/things/restriction/policy/restriction-policy";
import { AccessLevelSelect, type LockProps } from "./access-level-select";
import { AddResourceOverridePicker } from "./add-resource-override-picker";
import { resourceOverrideSummary } from "./resource-nouns";
import { ResourceOverrideRow } from "./resource-override-row";
import { SystemLogo } from "./restriction-icons";
import { NotConnectedBadge, OverrideWarningBadge } from "./row-badges";
import { selectedAccess, systemLevels } from "./row-levels";
import { type Invoker, systemOverrideWarning } from "./row-warnings";

interface SystemRestrictionRowProps extends LockProps, Invoker {
  /**
   * Its resources must differ in type or id, since the two together make the React key of a
   * resource's row.
   */
  readonly restriction: SystemOverride;
  /** Of a system that the service no longer lists: what `schemaSystemFromPolicy` makes of the policy. */
  readonly schema: RestrictionSystemSchema;
  /**
   * A fallback row has no picker for new resources. Those already listed are still shown, and
   * their rows are told that they belong to a fallback.
   */
  readonly isFallback?: boolean;
  /**
   * Unless this is set, a system that the schema marks as required can't be removed, even where
   * `onRemove` is given.
   */
  readonly allowRemovingRequiredSystem?: boolean;
  /**
   * Takes a level as well as a list of actions: the select reports both its plain and its custom
   * choices through this one callback.
   */
  readonly onAccessChange: (access: AccessLevel) => void;
  readonly onRemove?: () => void;
  readonly onAddResourceOverride: (resource: ResourceOverride) => void;
  /**
   * A resource is named by type and id together, as an id alone may occur under two types.
   */
  readonly onUpdateResourceOverrideAccess: (
    resourceType: string,
    resourceId: string,
    access: AccessLevel,
  ) => void;
  readonly onRemoveResourceOverride: (resourceType: string, resourceId: string) => void;
  /** In place of what the row would warn of itself. */
  readonly warning?: OverrideWarning | undefined;
}

/** What the assistant may do in one system, and in those of its resources for which something else holds. */
export function SystemRestrictionRow({
  restriction,
  schema,
  isFallback = false,
  allowRemovingRequiredSystem = false,
  onAccessChange,
  onRemove,
  onAddResourceOverride,
  onUpdateResourceOverrideAccess,
  onRemoveResourceOverride,
  disabled = false,
  disabledTooltip,
  openingLock,
  userPolicy,
  invokerDisplayName,
  warning,
}: SystemRestrictionRowProps) {
  // Without a user the organization is undefined. The network's `org_default` then doesn't count
  // as blocked when the warning is worked out.
  const organization = useSession().user?.organization;
  const surroundings = { schema, restriction, userPolicy, invokerDisplayName, organization };
  // A warning that is passed in replaces the row's own, which then isn't computed at all. If
  // neither exists, no badge is drawn.
  const shownWarning = warning ?? systemOverrideWarning(surroundings);
  const { resource_overrides: resources } = restriction;
  // Goes unchanged to the select and to each resource row. The picker is treated apart: with
  // `read_only` and an `openingLock` it is disabled and shows that lock as its tooltip, while with
  // `full_access` only `disabled` can hold it back.
  const lock = { disabled, disabledTooltip, openingLock };
  // In a system that is open as a whole, a resource's own access only closes something.
  const addingLock = restriction.access === "full_access" ? null : openingLock;

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for the fields of a form.
    <div
      role="group"
      aria-label={schema.label}
      data-restriction-row="system"
      // A layer of its own: where one row changes, the others aren't painted anew.
      className="isolate flex min-w-0 flex-col gap-1 py-3"
    >
      <div className="flex min-h-7 min-w-0 items-center gap-3">
        <SystemLogo system={schema} />
        {/* A long level is cut off before the name is. */}
        <div className="flex min-w-24 flex-1 flex-wrap items-baseline gap-x-2">
          <Tooltip side="top" align="start" disabled={disabled} content={schema.description}>
            <span className="max-w-full truncate font-medium text-sm">{schema.label}</span>
          </Tooltip>
          <span className="max-w-full truncate text-secondary-foreground text-xs">
            {resourceOverrideSummary(schema, resources.length)}
          </span>
        </div>
        {!schema.connected && <NotConnectedBadge disabled={disabled} />}
        {shownWarning && <OverrideWarningBadge warning={shownWarning} disabled={disabled} />}
        <AccessLevelSelect
          {...lock}
          {...selectedAccess(restriction.access)}
          accessLevels={systemLevels(schema, organization)}
          actionTypes={schema.action_types}
          isFallback={isFallback}
          onChange={onAccessChange}
          onCustomChange={onAccessChange}
          onRemove={allowRemovingRequiredSystem || !schema.required ? onRemove : undefined}
        />
      </div>
      {resources.length > 0 && (
        <ul aria-label={`${schema.label} overrides`} className="flex flex-col pl-7">
          {resources.map((override) => (
            <ResourceOverrideRow
              key={`${override.resource_type}:${override.resource_id}`}
              {...surroundings}
              {...lock}
              override={override}
              isFallback={isFallback}
              onAccessChange={onUpdateResourceOverrideAccess}
              onRemove={onRemoveResourceOverride}
            />
          ))}
        </ul>
      )}
      {schema.resource_types.length > 0 && !isFallback && (
        <div className="pl-7">
          <AddResourceOverridePicker
            disabled={disabled || Boolean(addingLock)}
            disabledTooltip={disabled ? disabledTooltip : addingLock}
            schema={schema}
            existingOverrides={resources}
            onAdd={onAddResourceOverride}
          />
        </div>
      )}
    </div>
  );
}
