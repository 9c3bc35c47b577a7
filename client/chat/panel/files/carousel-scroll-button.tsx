import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

interface CarouselScrollButtonProps {
  readonly direction: "left" | "right";
  /** Whether there are more files on the button's side. */
  readonly visible: boolean;
  readonly onClick: () => void;
}

/** Scrolls a row from one of its ends. It comes with the pointer or the focus in the `group/carousel` around it. */
export function CarouselScrollButton({ direction, visible, onClick }: CarouselScrollButtonProps) {
  const isLeft = direction === "left";
  return (
    <Button
      variant="outline"
      size="iconXsRounded"
      aria-label={isLeft ? "Scroll left" : "Scroll right"}
      aria-hidden={!visible}
      tabIndex={visible ? undefined : -1}
      disabled={!visible}
      analyticsId={isLeft ? "scroll-attachment-row-left" : "scroll-attachment-row-right"}
      analyticsCategory="chat-history"
      className={cn(
        "absolute top-1/2 z-1 -translate-y-1/2 opacity-0 shadow-raised transition-opacity active:-translate-y-1/2 disabled:opacity-0",
        isLeft ? "left-1" : "right-1",
        visible && "group-focus-within/carousel:opacity-100 group-hover/carousel:opacity-100",
      )}
      onClick={onClick}
    >
      <Icon name={isLeft ? "IconChevronLeft" : "IconChevronRight"} size={14} />
    </Button>
  );
}
