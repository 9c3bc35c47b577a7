/*
 * Draws one override as a list item: icon, name, a link to the resource, an optional warning and
 * the select for its access. The row keeps no state of its own. The override comes in through
 * props, and changes and removal go out through the two callbacks, so the owner has to pass a new
 * `override` for a choice to show.
 */
import type { AccessLevel, RestrictionActionType, RestrictionResourceType } from "@/api/types";
import type { OverrideWarning } from "@/client/admin/restrictions/policy/override-warning";
import type { ResourceOverride } from "@/client/admin/restrictions/policy/restriction-policy";
import { AccessLevelSelect, type LockProps } from "./access-level-select";
import { ResourceExternalLink, ResourceIcon } from "./restriction-icons";
import { OverrideWarningBadge } from "./row-badges";
import { type OfferedLevel, selectedAccess } from "./row-levels";

/**
 * The fields of `LockProps` aren't picked out one by one: the row gathers them as the rest of its
 * props and spreads them into the select. It reads only `disabled` itself, for the warning badge.
 */
interface ResourceOverrideRowProps extends LockProps {
  readonly override: ResourceOverride;
  /**
   * When this is undefined, the icon gets no type picture or type label and has only the
   * override's own icon and image to go by.
   */
  readonly resourceType: RestrictionResourceType | undefined;
  readonly accessLevels: readonly OfferedLevel[];
  readonly actionTypes: readonly RestrictionActionType[];
  readonly isFallback: boolean;
  readonly warning: OverrideWarning | undefined;
  /**
   * Called for a listed level and for a custom choice alike, so the receiver must handle both
   * forms of `AccessLevel`.
   */
  readonly onAccessChange: (access: AccessLevel) => void;
  readonly onRemove: () => void;
}

/** One resource whose access differs from its system's. Draws an `li`. */
export function ResourceOverrideRow({
  override,
  resourceType,
  accessLevels,
  actionTypes,
  isFallback,
  warning,
  onAccessChange,
  onRemove,
  ...lock
}: ResourceOverrideRowProps) {
  // An empty label falls back to the id too: label "" with id "launch" gives "launch". The result
  // names the group, the visible text and the link.
  const name = override.resource_label || override.resource_id;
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
        {warning && <OverrideWarningBadge warning={warning} disabled={lock.disabled ?? false} />}
        <AccessLevelSelect
          {...lock}
          {...selectedAccess(override.access)}
          accessLevels={accessLevels}
          actionTypes={actionTypes}
          isFallback={isFallback}
          onChange={onAccessChange}
          onCustomChange={onAccessChange}
          onRemove={onRemove}
          triggerClassName="text-secondary-foreground"
        />
      </div>
    </li>
  );
}
