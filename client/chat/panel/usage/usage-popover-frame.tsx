import { type ReactNode, type RefObject, useRef } from "react";
import { cn } from "@/client/kit/cn";
import { Popover, PopoverContent } from "@/client/kit/overlays/popover";
import { UsagePopoverPanel } from "./usage-popover-panel";

export interface UsagePopoverProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** The element beside which the popover stands. */
  readonly anchorRef: RefObject<HTMLElement | null>;
  /** Takes the focus when the popover closes. */
  readonly returnFocusRef: RefObject<HTMLElement | null>;
}

interface UsagePopoverFrameProps extends UsagePopoverProps {
  /** The popover's name for screen readers, which follows its content. */
  readonly name: string;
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
  name,
  side,
  className,
  children,
}: UsagePopoverFrameProps) {
  const closeButton = useRef<HTMLButtonElement>(null);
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
        initialFocus={closeButton}
        finalFocus={returnFocusRef}
        aria-label={name}
        className={cn(
          "flex max-h-[min(20rem,var(--available-height))] max-w-[calc(100vw-2rem)] flex-col p-0",
          className,
        )}
      >
        <UsagePopoverPanel closeRef={closeButton} onClose={() => onOpenChange(false)}>
          {children}
        </UsagePopoverPanel>
      </PopoverContent>
    </Popover>
  );
}
