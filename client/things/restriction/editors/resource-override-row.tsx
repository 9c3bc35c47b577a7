/*
 * Draws one resource override as a row with its icon, name, link, warning and access menu. The row
 * judges the override against the system's present access, for the warning and for whether removal
 * is offered, while the menu gets only what concerns the override itself. A choice goes up through
 * the callbacks together with the resource's type and id. Nothing is stored here, so a change
 * shows once the parent passes a new override.
 */
import type { AccessLevel, RestrictionSystemSchema } from "@/api/types";
import type { ResourceOverride } from "@/client/things/restriction/policy/restriction-policy";
import { isAccessWithin } from "@/shared/automations/is-access-within";
import { AccessLevelSelect, type LockProps } from "./access-level-select";
import { ResourceExternalLink, ResourceIcon } from "./restriction-icons";
import { OverrideWarningBadge } from "./row-badges";
import { resourceChoices, selectedAccess } from "./row-levels";
import { type OverrideSurroundings, resourceOverrideWarning } from "./row-warnings";

interface ResourceAccessProps extends LockProps {
  readonly schema: RestrictionSystemSchema;
  readonly override: ResourceOverride;
  readonly isFallback: boolean;
  readonly onAccessChange: (resourceType: string, resourceId: string, access: AccessLevel) => void;
  /** Missing where the system's access, which then holds, opens more than it may. */
  readonly onRemove: ((resourceType: string, resourceId: string) => void) | undefined;
}

interface ResourceOverrideRowProps extends ResourceAccessProps, OverrideSurroundings {}

/** One resource whose access differs from its system's. Draws an `li`. */
export function ResourceOverrideRow({
  schema,
  restriction,
  organization,
  userPolicy,
  invokerDisplayName,
  override,
  isFallback,
  onAccessChange,
  onRemove,
  disabled = false,
  disabledTooltip,
  openingLock,
}: ResourceOverrideRowProps) {
  // An empty label gives way to the id as well as a missing one, which keeps the group's
  // accessible name from being blank.
  const name = override.resource_label || override.resource_id;
  // Undefined when the schema lacks the type. The icon then has only the override's own values to
  // go by.
  const resourceType = schema.resource_types.find(({ type }) => type === override.resource_type);
  const surroundings = { schema, restriction, organization, userPolicy, invokerDisplayName };
  const warning = resourceOverrideWarning(surroundings, override, isFallback);
  // Removing the override lets the system's access hold for the resource. Under a lock that is
  // offered only where it opens nothing more: with the system at `no_access` and the override at
  // `read_only` it is, and with the two swapped it isn't.
  const canRemove = !openingLock || isAccessWithin(restriction.access, override.access);
  return (
    <li data-restriction-row="resource">
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset is for the fields of a form. */}
      <div role="group" aria-label={name} className="group/resource flex min-h-7 min-w-0 items-center gap-2">
        <ResourceIcon
          icon={override.resource_icon}
          imageUrl={override.resource_image_url}
          typeIcon={resourceType?.icon}
          typeIconUrl={resourceType?.icon_url}
          label={resourceType?.label}
        />
        <span className="flex min-w-0 flex-1 items-center gap-1">
          <span className="truncate text-sm">{name}</span>
          <ResourceExternalLink
            address={override.resource_url}
            label={name}
            className="opacity-0 focus-visible:opacity-100 group-hover/resource:opacity-100 pointer-coarse:opacity-100"
          />
        </span>
        {warning && <OverrideWarningBadge warning={warning} disabled={disabled} />}
        <ResourceAccessSelect
          schema={schema}
          override={override}
          isFallback={isFallback}
          onAccessChange={onAccessChange}
          onRemove={canRemove ? onRemove : undefined}
          disabled={disabled}
          disabledTooltip={disabledTooltip}
          openingLock={openingLock}
        />
      </div>
    </li>
  );
}

/** Stays as it is while the system's access changes, which only the warning beside it depends on. */
function ResourceAccessSelect({
  schema,
  override,
  isFallback,
  onAccessChange,
  onRemove,
  disabled,
  disabledTooltip,
  openingLock,
}: ResourceAccessProps) {
  const { resource_type, resource_id, access } = override;
  const resourceType = schema.resource_types.find(({ type }) => type === resource_type);
  // The choices depend on the resource's kind as well as on its type, so the whole override is
  // passed and not just the type's name.
  const { levels, actionTypes } = resourceChoices(schema, override, resourceType);
  // One handler serves both callbacks of the select, since an access is either a level's key or a
  // list of action types.
  const change = (next: AccessLevel) => onAccessChange(resource_type, resource_id, next);
  // `onRemove` is wrapped only where there is one. A wrapper made regardless would look like a
  // removal on offer.
  return (
    <AccessLevelSelect
      {...selectedAccess(access)}
      disabled={disabled}
      disabledTooltip={disabledTooltip}
      openingLock={openingLock}
      accessLevels={levels}
      actionTypes={actionTypes}
      isFallback={isFallback}
      onChange={change}
      onCustomChange={change}
      onRemove={onRemove && (() => onRemove(resource_type, resource_id))}
      triggerClassName="text-secondary-foreground"
    />
  );
}
