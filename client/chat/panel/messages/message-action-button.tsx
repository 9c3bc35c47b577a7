/*
 * Gives the controls under a message one size, colour and analytics category, so that callers
 * choose only the icon, label, state and action.
 */
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

interface MessageActionButtonProps {
  readonly analyticsId: string;
  /**
   * The button shows nothing but an icon, so this has to say what a click does.
   */
  readonly label: string;
  readonly icon: IconName;
  readonly disabled: boolean;
  readonly onClick: () => void;
}

/** One of the small controls under a message. Draws a `button`. */
export function MessageActionButton({
  analyticsId,
  label,
  icon,
  disabled,
  onClick,
}: MessageActionButtonProps) {
  return (
    <IconButton
      label={label}
      size="xxs"
      disabled={disabled}
      analyticsId={analyticsId}
      analyticsCategory="canvas-chat"
      onClick={onClick}
      className="text-icon-stroke hover:text-foreground"
    >
      <Icon name={icon} />
    </IconButton>
  );
}
