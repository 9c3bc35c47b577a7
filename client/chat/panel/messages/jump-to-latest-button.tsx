/*
 * Draws a small round arrow button, or a pill with words when something new has come, and leaves
 * the scrolling to onClick. It stays mounted while invisible, so that it can fade and slide both
 * ways.
 */
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

interface JumpToLatestButtonProps {
  readonly visible: boolean;
  readonly onClick: () => void;
  readonly hasNewMessages?: boolean;
  readonly className?: string;
}

/** Leads back to the end of the list, over which it floats. */
export function JumpToLatestButton({
  visible,
  onClick,
  hasNewMessages = false,
  className,
}: JumpToLatestButtonProps) {
  // An invisible button is still there, so it is withdrawn three times: aria-hidden for screen
  // readers, tabIndex -1 for the keyboard, pointer-events-none for the pointer.
  return (
    <Button
      variant="outline"
      size={hasNewMessages ? "xs" : "iconXsRounded"}
      aria-label={hasNewMessages ? "Jump to new activity" : "Jump to latest activity"}
      aria-hidden={!visible}
      tabIndex={visible ? undefined : -1}
      analyticsId="jump-to-latest"
      analyticsCategory="canvas-chat"
      onClick={onClick}
      className={cn(
        "absolute bottom-3 left-1/2 z-10 -translate-x-1/2 rounded-full border-0 bg-popover shadow-popover hover:bg-elevation-2",
        "transition-[opacity,translate] duration-200 ease-out",
        hasNewMessages ? "h-7 gap-1 pr-3 pl-2" : "size-7",
        !visible && "pointer-events-none translate-y-2 opacity-0",
        className,
      )}
    >
      <Icon name="IconArrowDown" size={14} />
      {hasNewMessages && "New activity"}
    </Button>
  );
}
