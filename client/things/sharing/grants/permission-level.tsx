/*
 * Draws the control that shows a grantee's level, either as a menu or as text that looks the same
 * but can't be used. GranteeLevelMenu and ReadOnlyPermissionLevel both ask
 * PermissionLevelsHiddenContext first: when levels are hidden, the menu shrinks to a remove button
 * and the text disappears. Otherwise GranteeLevelMenu derives its analytics ids and passes on to
 * LevelMenu, which holds the menu itself.
 */
import { createContext, use } from "react";
import type { PermissionLevel } from "@/api/types";
import { capitalize } from "@/client/core/format/words";
import { Button } from "@/client/kit/buttons/button";
import { buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import {
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
} from "@/client/kit/menus/dropdown-menu-items";

/** Set where only who has access matters, not what they may do. */
export const PermissionLevelsHiddenContext = createContext(false);

/** The word ends where the words of all other rows end, with or without a menu. */
const LEVEL_CLASSES = "-mr-2 shrink-0 gap-1 px-2 font-normal text-secondary-foreground";

interface PermissionLevelTriggerProps {
  readonly level: PermissionLevel;
  readonly analyticsId: string;
  readonly analyticsCategory: string;
}

/** The button of a level's menu. */
export function PermissionLevelTrigger({ level, ...analytics }: PermissionLevelTriggerProps) {
  // Must stand inside a DropdownMenu, as LevelMenu places it, for the trigger to have a menu to
  // open.
  return (
    <DropdownMenuTrigger {...analytics} variant="ghost" size="compact" className={LEVEL_CLASSES}>
      {capitalize(level)}
      <Icon name="IconChevronDownSmall" size={12} className="text-icon-stroke" />
    </DropdownMenuTrigger>
  );
}

/** A level that can't be changed here. */
export function ReadOnlyPermissionLevel({ level }: { readonly level: PermissionLevel }) {
  if (use(PermissionLevelsHiddenContext)) return null;
  // Borrows the button's classes and keeps an invisible chevron, so that the text takes up the
  // same room as the trigger of a menu. Without the chevron the level would sit further to the
  // right than in rows that can be changed.
  return (
    <span
      className={cn(
        buttonVariants({ variant: "base", size: "compact" }),
        LEVEL_CLASSES,
        "pointer-events-none",
      )}
    >
      {capitalize(level)}
      <Icon name="IconChevronDownSmall" size={12} className="invisible" />
    </span>
  );
}

interface GranteeLevelMenuProps {
  readonly level: PermissionLevel;
  readonly levels: readonly PermissionLevel[];
  readonly onChange: (level: PermissionLevel) => void;
  /**
   * Without it the menu has no "Remove" item, and nothing at all is drawn when levels are hidden.
   */
  readonly onRemove?: (() => void) | undefined;
  /** The kind of row, such as "user". */
  readonly analyticsId: string;
  readonly analyticsCategory: string;
}

/** Changes what one grantee may do, or takes their access away. */
export function GranteeLevelMenu({ analyticsId, analyticsCategory, ...props }: GranteeLevelMenuProps) {
  const { onRemove } = props;
  // With levels hidden there is nothing to choose, so taking access away is all that can remain.
  // The button keeps the analytics id that the menu's "Remove" item has: "user" gives
  // "remove-user" in both.
  if (use(PermissionLevelsHiddenContext)) {
    if (!onRemove) return null;
    return (
      <Button
        variant="ghost"
        size="iconCompact"
        aria-label="Remove"
        analyticsId={`remove-${analyticsId}`}
        analyticsCategory={analyticsCategory}
        onClick={onRemove}
      >
        <Icon name="IconCrossSmall" className="text-icon-stroke" />
      </Button>
    );
  }
  // The single analyticsId becomes two: "group" gives "update-group-permission" for the trigger
  // and "remove-group" for the removal.
  return (
    <LevelMenu
      {...props}
      triggerId={`update-${analyticsId}-permission`}
      removeId={`remove-${analyticsId}`}
      analyticsCategory={analyticsCategory}
    />
  );
}

/**
 * Takes the two finished ids in place of the one they are derived from. The removeId only matters
 * together with onRemove.
 */
interface LevelMenuProps extends Omit<GranteeLevelMenuProps, "analyticsId"> {
  readonly triggerId: string;
  readonly removeId?: string;
}

/** The same menu for rows whose controls have analytics ids of their own. */
export function LevelMenu({
  level,
  levels,
  onChange,
  onRemove,
  triggerId,
  removeId,
  analyticsCategory,
}: LevelMenuProps) {
  // Picking the level that is already set does nothing: with "editor" set, "editor" is swallowed
  // and "viewer" reaches onChange. This keeps callers from saving a list that hasn't changed.
  // LevelMenu doesn't look at the context for hidden levels, so whoever uses it directly must do
  // that.
  return (
    <DropdownMenu>
      <PermissionLevelTrigger level={level} analyticsId={triggerId} analyticsCategory={analyticsCategory} />
      <DropdownMenuContent align="end">
        <DropdownMenuRadioGroup
          value={level}
          onValueChange={(next: PermissionLevel) => next !== level && onChange(next)}
        >
          {levels.map((each) => (
            <DropdownMenuRadioItem key={each} value={each}>
              {capitalize(each)}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
        {onRemove && (
          <>
            <DropdownMenuSeparator />
            <DropdownMenuItem
              variant="danger"
              analyticsId={removeId}
              analyticsCategory={analyticsCategory}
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
