/*
 * Draws the topbar's buttons for going back and forward. They hold no history of their own: the
 * caller says which way is open and does the navigation, while HistoryButton gives both the same
 * size, look and analytics category.
 */
import { KEYBOARD_SHORTCUTS, type ShortcutId } from "@/client/core/shortcuts/bindings";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

/**
 * A false flag disables its button but leaves it in place, so the bar's layout doesn't move.
 */
export interface HistoryButtonsProps {
  readonly canGoBack: boolean;
  readonly canGoForward: boolean;
  readonly onBack: () => void;
  readonly onForward: () => void;
}

export function HistoryButtons({ canGoBack, canGoForward, onBack, onForward }: HistoryButtonsProps) {
  return (
    <div className="flex items-center">
      <HistoryButton
        label="Go back"
        icon="IconChevronLeftMedium"
        analyticsId="back"
        shortcut="navigateBack"
        disabled={!canGoBack}
        onClick={onBack}
      />
      <HistoryButton
        label="Go forward"
        icon="IconChevronRightMedium"
        analyticsId="forward"
        shortcut="navigateForward"
        disabled={!canGoForward}
        onClick={onForward}
      />
    </div>
  );
}

interface HistoryButtonProps {
  readonly label: string;
  readonly icon: IconName;
  readonly analyticsId: string;
  /**
   * Serves as the key to KEYBOARD_SHORTCUTS, whose binding goes to the button. No key handler is
   * registered here, so the keys themselves have to be handled elsewhere.
   */
  readonly shortcut: ShortcutId;
  readonly disabled: boolean;
  readonly onClick: () => void;
}

function HistoryButton({ label, icon, analyticsId, shortcut, disabled, onClick }: HistoryButtonProps) {
  return (
    <IconButton
      label={label}
      keyboardBinding={KEYBOARD_SHORTCUTS[shortcut]}
      size="iconXs"
      className="text-icon-stroke"
      analyticsId={analyticsId}
      analyticsCategory="topbar"
      disabled={disabled}
      onClick={onClick}
    >
      <Icon name={icon} />
    </IconButton>
  );
}
