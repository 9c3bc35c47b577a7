/*
 * Shows a deck slide by slide over everything else. Keys and buttons move the same index, which
 * belongs to the show and leaves the viewer's own untouched. The dialog, the exit button and the
 * loss of the full screen all end in `onClose`. The owner is then expected to stop rendering the
 * show, and unmounting gives the full screen back.
 */
import { type KeyboardEvent, type RefObject, useEffect, useEffectEvent, useRef, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { Dialog, DialogContent, DialogTitle } from "@/client/kit/overlays/dialog";
import type { PresentationDeck } from "@/client/previews/presentation/package/slide-model";
import { SlideCanvasView } from "./slide-canvas-view";

/** How far a key leads. */
const STEPS: Readonly<Record<string, number>> = {
  ArrowRight: 1,
  PageDown: 1,
  " ": 1,
  ArrowLeft: -1,
  PageUp: -1,
};

interface PresentationSlideshowProps {
  readonly deck: PresentationDeck;
  readonly startIndex: number;
  readonly onClose: () => void;
}

/** One slide after the other on the whole screen, or in the whole window where the screen isn't given. */
export function PresentationSlideshow({ deck, startIndex, onClose }: PresentationSlideshowProps) {
  const popupRef = useRef<HTMLDivElement>(null);
  // `startIndex` is read at mounting only; a later change of it doesn't move the show.
  const [index, setIndex] = useState(startIndex);
  const lastIndex = deck.slides.length - 1;
  // Held between 0 and the last index: with 3 slides, a step of 1 from index 2 stays at 2. The
  // updater form makes quick key presses add up, where each would otherwise start from the index
  // of the last render.
  const go = (step: number) => setIndex((current) => Math.min(Math.max(current + step, 0), lastIndex));
  const handleKey = (event: KeyboardEvent) => {
    const step = STEPS[event.key];
    // Keys without a step, such as Escape, go on to the dialog untouched.
    if (!step) return;
    // Keeps the browser from acting on the key itself, by scrolling for instance. Ending the
    // propagation in the capture phase keeps the key from the focused button as well.
    event.preventDefault();
    event.stopPropagation();
    go(step);
  };
  return (
    <Dialog open onOpenChange={(isOpen) => !isOpen && onClose()}>
      <DialogContent
        ref={popupRef}
        initialFocus={popupRef}
        showCloseButton={false}
        shouldSyncMainWindowDimming={false}
        // Before the button that has the focus: Space would press it.
        onKeyDownCapture={handleKey}
        className="inset-0 size-full max-h-none max-w-none translate-0 rounded-none bg-black text-white data-starting-style:translate-0 data-starting-style:scale-100"
        innerClassName="gap-0 overflow-hidden p-0"
      >
        <FullScreen elementRef={popupRef} onLeave={onClose} />
        <DialogTitle className="sr-only">Presentation slideshow</DialogTitle>
        <div className="flex h-11 shrink-0 items-center gap-1 px-3">
          <span aria-live="polite" className="flex-1 text-sm text-white/80 tabular-nums">
            {`Slide ${index + 1} of ${deck.slides.length}`}
          </span>
          <SlideshowButton
            title="Previous slide"
            icon="IconChevronLeftMedium"
            analyticsId="previous-presentation-slide-fullscreen"
            disabled={index === 0}
            onClick={() => go(-1)}
          />
          <SlideshowButton
            title="Next slide"
            icon="IconChevronRightMedium"
            analyticsId="next-presentation-slide-fullscreen"
            disabled={index === lastIndex}
            onClick={() => go(1)}
          />
          <SlideshowButton
            title="Exit slideshow"
            icon="IconCrossLarge"
            analyticsId="close-presentation-fullscreen"
            onClick={onClose}
          />
        </div>
        <SlideCanvasView
          deck={deck}
          slideIndex={index}
          label={`Fullscreen slide ${index + 1}`}
          className="flex-1"
        />
      </DialogContent>
    </Dialog>
  );
}

interface SlideshowButtonProps {
  readonly title: string;
  readonly icon: IconName;
  readonly analyticsId: string;
  readonly disabled?: boolean;
  readonly onClick: () => void;
}

/** Its name is the browser's own tooltip: ours would stand outside of what the whole screen shows. */
function SlideshowButton({ title, icon, ...props }: SlideshowButtonProps) {
  return (
    <Button
      {...props}
      variant="base"
      size="iconSm"
      title={title}
      aria-label={title}
      // The keys lead on from the last slide's button too.
      focusableWhenDisabled
      analyticsCategory="canvas-attachment-panel"
      className="text-white hover:bg-white/15 focus-visible:outline-white"
    >
      <Icon name={icon} />
    </Button>
  );
}

interface FullScreenProps {
  readonly elementRef: RefObject<HTMLElement | null>;
  /** The person took the screen back. */
  readonly onLeave: () => void;
}

/** Gives the element around it the whole screen for as long as it is drawn. */
function FullScreen({ elementRef, onLeave }: FullScreenProps) {
  // Calls the newest `onLeave` without making it a dependency of the effect. The viewer passes a
  // new function at each render, which would otherwise run the cleanup and give up the full
  // screen.
  const leave = useEffectEvent(onLeave);
  useEffect(() => {
    // Kept for the cleanup, by which time the ref may be empty.
    const element = elementRef.current;
    const handleChange = () => {
      // The event is fired on entering too, so only the lack of a full screen element counts as
      // leaving.
      if (!document.fullscreenElement) leave();
    };
    document.addEventListener("fullscreenchange", handleChange);
    // If some element already has the full screen, none is asked for, and the cleanup gives back
    // only what this element holds.
    if (document.fullscreenEnabled && !document.fullscreenElement) {
      // Refused, it stays in the window.
      element?.requestFullscreen().catch(() => {});
    }
    return () => {
      // Removed before the exit below, which would otherwise be taken for the person leaving and
      // call `onLeave`.
      document.removeEventListener("fullscreenchange", handleChange);
      if (element && document.fullscreenElement === element) document.exitFullscreen().catch(() => {});
    };
  }, [elementRef]);
  return null;
}
