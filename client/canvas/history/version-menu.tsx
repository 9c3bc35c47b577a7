/*
 * Offers the actions for one version behind a small trigger button. Which of them appear depends
 * on the callbacks that are handed in, and choosing an item just calls its callback.
 */
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";

const ANALYTICS_CATEGORY = "version-history";

export interface VersionMenuProps {
  /**
   * The number is used for the trigger's label, as in "Actions for version 2".
   */
  readonly version: number;
  /** Restores the version; nothing where there is no text to restore, or nobody who may. */
  readonly onRestore: (() => void) | undefined;
  /**
   * False keeps the restore item in the menu but disables it, whereas a missing onRestore leaves
   * the item out.
   */
  readonly canRestore: boolean;
  /**
   * Missing for those who may not edit the canvas.
   */
  readonly onDelete: (() => void) | undefined;
}

/** The menu of the selected version: restore or delete it. */
export function VersionMenu({ version, onRestore, canRestore, onDelete }: VersionMenuProps) {
  // Without either action the trigger would open an empty menu. A first version without a stored
  // state can still have the deletion alone.
  if (!onRestore && !onDelete) return null;
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        aria-label={`Actions for version ${version}`}
        size="iconXs"
        analyticsId="version-history-options-trigger"
        analyticsCategory={ANALYTICS_CATEGORY}
        className="absolute inset-y-0 right-2 my-auto text-icon-stroke"
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {onRestore && (
          <DropdownMenuItem
            disabled={!canRestore}
            analyticsId="restore-version-menu-item"
            analyticsCategory={ANALYTICS_CATEGORY}
            onSelect={onRestore}
          >
            <Icon name="IconHistory" />
            Restore this version
          </DropdownMenuItem>
        )}
        {onDelete && (
          <DropdownMenuItem
            variant="danger"
            analyticsId="delete-version-menu-item"
            analyticsCategory={ANALYTICS_CATEGORY}
            onSelect={onDelete}
          >
            <Icon name="IconTrashCan" />
            Delete version
          </DropdownMenuItem>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
