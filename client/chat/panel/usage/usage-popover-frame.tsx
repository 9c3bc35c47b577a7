import type { ReactNode, RefObject } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent } from "@/client/kit/overlays/popover";

export interface UsagePopoverProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** What the popover stands beside. */
  readonly anchorRef: RefObject<HTMLElement | null>;
  /** Takes the focus when the popover closes. */
  readonly returnFocusRef: RefObject<HTMLElement | null>;
}

interface UsagePopoverFrameProps extends UsagePopoverProps {
  readonly side: "top" | "bottom";
  readonly className: string;
  readonly children: ReactNode;
}

/** Stands around used credits. It stays open when the focus leaves it. */
export function UsagePopoverFrame({
  open,
  onOpenChange,
  anchorRef,
  returnFocusRef,
  side,
  className,
  children,
}: UsagePopoverFrameProps) {
  return (
    <Popover
      open={open}
      onOpenChange={(next, { reason }) => {
        if (reason !== "focus-out") onOpenChange(next);
      }}
    >
      <PopoverContent
        anchor={anchorRef}
        side={side}
        sideOffset={8}
        positionMethod="fixed"
        finalFocus={returnFocusRef}
        aria-label="Credit usage"
        className={cn("max-w-[calc(100vw-2rem)] p-3", className)}
      >
        <header className="flex items-center justify-between">
          <h2 className="font-medium text-sm">Credit usage</h2>
          <Button
            variant="ghost"
            size="iconXs"
            aria-label="Close usage"
            analyticsId="close-chat-usage-popover"
            analyticsCategory="chat-usage"
            onClick={() => onOpenChange(false)}
          >
            <Icon name="IconCrossSmall" size={14} />
          </Button>
        </header>
        {children}
      </PopoverContent>
    </Popover>
  );
}
