import { PreviewCard } from "@base-ui/react/preview-card";
import { cn } from "@/client/kit/cn";
import type { PartProps } from "@/client/kit/part-props";
import { floatingMotionClasses } from "./floating-motion";

/** A richer panel that opens while its trigger is hovered. Draws no element of its own. */
export const HoverCard = PreviewCard.Root;

/** What opens the card: an `a`, or the element given as `render`. */
export const HoverCardTrigger = PreviewCard.Trigger;

export interface HoverCardContentProps
  extends PartProps<PreviewCard.Popup.Props>,
    Pick<PreviewCard.Positioner.Props, "side" | "sideOffset" | "align" | "alignOffset"> {}

/** The card. */
export function HoverCardContent({
  side,
  sideOffset = 4,
  align = "center",
  alignOffset,
  className,
  ...props
}: HoverCardContentProps) {
  return (
    <PreviewCard.Portal data-slot="hover-card-portal">
      <PreviewCard.Positioner className="isolate z-50" {...{ side, sideOffset, align, alignOffset }}>
        <PreviewCard.Popup
          data-slot="hover-card-content"
          {...props}
          className={cn(
            "min-w-48 rounded-lg bg-popover p-3 text-foreground text-sm shadow-popover outline-none [--slide:8px]",
            floatingMotionClasses,
            className,
          )}
        />
      </PreviewCard.Positioner>
    </PreviewCard.Portal>
  );
}
