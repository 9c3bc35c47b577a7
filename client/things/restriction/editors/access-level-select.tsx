/*
 * Draws the dropdown in which the access of a restriction row is chosen, either as a named level
 * or as a list of single actions. The trigger shows the current choice. The menu offers the levels
 * as radio items, then `ActionTypesMenu` if there are action types, then a remove item if the
 * caller gave `onRemove`. The component keeps no selection: choices go out through the callbacks
 * and come back as `value` and `selectedTypes`. `LockProps` is shared with the neighbouring
 * editors.
 */
import type { AccessLevel, AccessLevelKey, RestrictionActionType } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import {
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
} from "@/client/kit/menus/dropdown-menu-items";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { actionCountLabel } from "@/client/things/restriction/policy/access-levels";
import { isAccessWithin } from "@/shared/automations/is-access-within";
import { ActionTypesMenu } from "./action-types-menu";
import { CUSTOM_ACCESS, type OfferedLevel } from "./row-levels";

/**
 * Two separate locks. `disabled` shuts the whole control and `disabledTooltip` explains it, while
 * `openingLock` leaves the menu usable and blocks single choices in it.
 */
export interface LockProps {
  readonly disabled?: boolean | undefined;
  /** Says why. */
  readonly disabledTooltip?: string | null | undefined;
  /** Says why nothing may be opened further. What is stricter can be chosen all the same. */
  readonly openingLock?: string | null | undefined;
}

interface AccessLevelSelectProps extends LockProps {
  /** The key of a level, or `CUSTOM_ACCESS`. */
  readonly value: AccessLevelKey | typeof CUSTOM_ACCESS;
  readonly accessLevels: readonly OfferedLevel[];
  /** Of what the schema no longer describes: only its own level is known. */
  readonly isFallback?: boolean;
  /** What a list of allowed actions is made of. Without any, there are only levels. */
  readonly actionTypes?: readonly RestrictionActionType[];
  /**
   * Counts as the current access only while `value` is `CUSTOM_ACCESS`. It is also what the
   * trigger's count label is made from.
   */
  readonly selectedTypes?: readonly string[];
  readonly onChange: (level: AccessLevelKey) => void;
  readonly onCustomChange?: (types: string[]) => void;
  /**
   * Without it the menu has no remove item.
   */
  readonly onRemove?: (() => void) | undefined;
  readonly triggerClassName?: string;
}

/** Chooses a level, or the single actions that are allowed. */
export function AccessLevelSelect({
  value,
  accessLevels,
  isFallback = false,
  actionTypes = [],
  selectedTypes = [],
  onChange,
  onCustomChange,
  onRemove,
  triggerClassName,
  disabled = false,
  disabledTooltip,
  openingLock,
}: AccessLevelSelectProps) {
  // A fallback row offers nothing but the level it already has, so nothing else can be picked for
  // it.
  const levels = isFallback ? accessLevels.filter(({ key }) => key === value) : accessLevels;
  const level = levels.find(({ key }) => key === value);
  const hasActions = actionTypes.length > 0;
  // A key that isn't among the levels also counts as custom once there are action types. With
  // levels "read" and "write" and some action types, the value "other" shows an action count.
  // Without action types the same value appears as its raw key.
  const isCustom = value === CUSTOM_ACCESS || (hasActions && !level);
  const text = isCustom
    ? actionCountLabel(selectedTypes, hasActions ? actionTypes.length : undefined)
    : (level?.label ?? value);

  // Both forms of access are brought to one shape, a level key or a list of action types, so that
  // `isAccessWithin` can compare them with a candidate.
  const current: AccessLevel = value === CUSTOM_ACCESS ? [...selectedTypes] : value;
  // Gives the lock's text for a choice that would reach beyond the current access, and undefined
  // for one that may be made. One result serves three uses: whether the item is disabled, its
  // tooltip and its description. A single action is wrapped as a list of one before it comes here.
  const lockOf = (access: AccessLevel) =>
    openingLock && !isAccessWithin(access, current) ? openingLock : undefined;

  // With a custom access the radio group gets null, so no level appears chosen. Picking the level
  // that is already set is ignored and doesn't reach `onChange`. The separator before the remove
  // item is left out when nothing stands above it.
  return (
    <DropdownMenu>
      <DisabledReason
        side="left"
        reason={disabled ? lockReason(disabledTooltip, isCustom ? selectedTypes : [], actionTypes) : null}
      >
        <DropdownMenuTrigger
          variant="ghost"
          size="xs"
          disabled={disabled}
          analyticsId="restriction-access-level"
          analyticsCategory="restrictions"
          // Its text ends on the row's edge.
          className={cn("-mr-1.5 min-w-0 shrink gap-1", triggerClassName)}
        >
          <span className="truncate">{text}</span>
          <Icon name="IconChevronBottom" size={12} className="shrink-0 text-icon-stroke" />
        </DropdownMenuTrigger>
      </DisabledReason>
      <DropdownMenuContent side="right" align="start">
        <DropdownMenuRadioGroup
          value={isCustom ? null : value}
          onValueChange={(next: AccessLevelKey) => next !== value && onChange(next)}
        >
          {levels.map(({ key, label, description }) => (
            <Tooltip key={key} side="left" delay={0} content={lockOf(key) ?? description}>
              <DropdownMenuRadioItem
                value={key}
                disabled={lockOf(key) !== undefined}
                aria-description={lockOf(key)}
                // The tooltip says why it can't be chosen.
                className="data-disabled:pointer-events-auto"
              >
                {label}
              </DropdownMenuRadioItem>
            </Tooltip>
          ))}
        </DropdownMenuRadioGroup>
        {hasActions && (
          <>
            <DropdownMenuSeparator />
            <ActionTypesMenu
              actionTypes={actionTypes}
              selectedTypes={selectedTypes}
              lockOf={(type) => lockOf([type])}
              onChange={(types) => onCustomChange?.(types)}
            />
          </>
        )}
        {onRemove && (
          <>
            {(levels.length > 0 || hasActions) && <DropdownMenuSeparator />}
            <DropdownMenuItem
              variant="danger"
              analyticsId="remove-restriction"
              analyticsCategory="restrictions"
              onClick={onRemove}
            >
              Remove
            </DropdownMenuItem>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/** The menu that lists the allowed actions can't be opened then, so they are told with the reason. */
function lockReason(
  reason: string | null | undefined,
  selectedTypes: readonly string[],
  actionTypes: readonly RestrictionActionType[],
): string {
  // An action that the schema doesn't list is shown by its raw type, so it isn't silently missing
  // from the text.
  const labels = selectedTypes.map(
    (type) => actionTypes.find((action) => action.type === type)?.label ?? type,
  );
  const allowed = labels.length > 0 && `Allowed actions: ${labels.join(", ")}`;
  // Drops a missing reason and an empty action list, so there are no blank lines. The reason
  // "Locked" with actions A and B gives "Locked", then "Allowed actions: A, B" on a second line.
  // With neither the result is an empty string.
  return [reason, allowed].filter(Boolean).join("\n");
}
