/*
 * Shows a narrow strip of ticks that select slides, and lays the thumbnail rail over it while the
 * pointer hovers. Two flags drive this: isOpen follows the pointer, while wasOpened turns true at
 * the first opening and stays so. From then on the rail remains mounted, and closing only hides it
 * and makes it inert.
 */
import { type PointerEvent, useState } from "react";
import { cn } from "@/client/kit/cn";
import { SlideButton } from "./slide-button";
import { type SlideRailProps, SlideThumbnailRail } from "./slide-thumbnail-rail";

/** A tick for each slide, where there is no room for more. Under the pointer the thumbnails slide in. */
export function SlideTickRail(props: SlideRailProps) {
  const { deck, selectedIndex, onSelect } = props;
  const [isOpen, setIsOpen] = useState(false);
  // Without this flag the rail would either mount before anybody hovers, or vanish at once instead
  // of sliding out.
  const [wasOpened, setWasOpened] = useState(false);
  const open = ({ pointerType }: PointerEvent) => {
    // A finger doesn't hover: it presses a tick.
    if (pointerType === "touch") return;
    setIsOpen(true);
    setWasOpened(true);
  };
  // The opened rail is a child of this strip, so moving the pointer onto it doesn't count as
  // leaving.
  return (
    <div
      className="absolute inset-y-0 left-0 z-10 flex w-7 flex-col justify-center py-4"
      onPointerEnter={open}
      onPointerLeave={() => setIsOpen(false)}
    >
      {deck.slides.map((slide, index) => (
        <SlideButton
          key={slide.path}
          {...{ index, selectedIndex, onSelect }}
          className="group min-h-0 w-full shrink basis-3"
        >
          <span className="h-0.5 w-3 rounded-full bg-foreground/25 group-hover:bg-foreground/50 group-aria-pressed:bg-foreground" />
        </SlideButton>
      ))}
      {wasOpened && (
        <div
          inert={!isOpen}
          className={cn(
            "absolute inset-y-0 left-0 flex border-border border-r bg-elevation-1 shadow-popover transition-[translate,visibility] duration-150 starting:-translate-x-full",
            !isOpen && "invisible -translate-x-full",
          )}
        >
          <SlideThumbnailRail {...props} />
        </div>
      )}
    </div>
  );
}
