/*
 * Draws the submenu of checkboxes in which single actions are allowed one by one. Each click works
 * out the complete new list from `selectedTypes` and hands it to `onChange`; nothing is stored
 * here, so the ticks follow what the caller passes back. Locked actions are shown but disabled,
 * with the reason as their tooltip. Longer lists end with an item that selects or clears
 * everything at once.
 */
import { Fragment } from "react";
import type { RestrictionActionType } from "@/api/types";
import { DropdownMenuSub, DropdownMenuSubContent } from "@/client/kit/menus/dropdown-menu";
import {
  DropdownMenuCheckboxItem,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSubTrigger,
} from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** Up to here all are ticked as quickly one by one. */
const MOST_WITHOUT_TOGGLE_ALL = 3;

interface ActionTypesMenuProps {
  readonly actionTypes: readonly RestrictionActionType[];
  readonly selectedTypes: readonly string[];
  /** Says why an action can't be allowed. */
  readonly lockOf: (type: string) => string | undefined;
  /**
   * Gets the whole new selection, not just the action that changed.
   */
  readonly onChange: (types: string[]) => void;
}

/** The part of an access menu in which single actions are allowed. It stays open while they are ticked. */
export function ActionTypesMenu({ actionTypes, selectedTypes, lockOf, onChange }: ActionTypesMenuProps) {
  // What "Select all" would still add. Locked actions are left out, so it can't get round a lock.
  // With a, b, c and d, where a is ticked and d is locked, this is b and c. Selecting all gives a,
  // b and c; then nothing is left here and the item turns into "Clear all".
  const unselected = actionTypes
    .map(({ type }) => type)
    .filter((type) => !selectedTypes.includes(type) && !lockOf(type));
  // Builds a new array each time, as the given one is read-only. A newly ticked action goes to the
  // end, so the order is that of ticking, not that of the menu.
  const toggle = (type: string) =>
    onChange(
      selectedTypes.includes(type)
        ? selectedTypes.filter((selected) => selected !== type)
        : [...selectedTypes, type],
    );
  // A separator is drawn wherever the kind differs from that of the action before. The actions
  // must therefore come sorted by kind, or one kind is split into several groups. The toggle-all
  // item appears from four actions on.
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>Custom...</DropdownMenuSubTrigger>
      <DropdownMenuSubContent>
        {actionTypes.map(({ type, label, description, icon_url, kind }, index) => (
          <Fragment key={type}>
            {index > 0 && actionTypes[index - 1]?.kind !== kind && <DropdownMenuSeparator />}
            <Tooltip side="left" delay={0} content={lockOf(type) ?? description}>
              <DropdownMenuCheckboxItem
                checked={selectedTypes.includes(type)}
                disabled={lockOf(type) !== undefined}
                aria-description={lockOf(type)}
                className="data-disabled:pointer-events-auto"
                closeOnClick={false}
                analyticsId="restriction-action-type-toggle"
                analyticsCategory="restrictions"
                onClick={() => toggle(type)}
              >
                {icon_url && <img src={icon_url} alt="" className="size-4 shrink-0 dark:invert" />}
                {label}
              </DropdownMenuCheckboxItem>
            </Tooltip>
          </Fragment>
        ))}
        {actionTypes.length > MOST_WITHOUT_TOGGLE_ALL && (
          <>
            <DropdownMenuSeparator />
            <DropdownMenuItem
              closeOnClick={false}
              analyticsId="restriction-action-type-toggle-all"
              analyticsCategory="restrictions"
              onClick={() => onChange(unselected.length === 0 ? [] : [...selectedTypes, ...unselected])}
            >
              {unselected.length === 0 ? "Clear all" : "Select all"}
            </DropdownMenuItem>
          </>
        )}
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  );
}
