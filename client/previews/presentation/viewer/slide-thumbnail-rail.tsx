/*
 * Draws the column of slide buttons, each with its number and a thumbnail that is asked for late.
 * A box without a picture watches how near it is to the visible part of the rail; once near, it
 * calls requestThumbnail with its index, and the picture comes back through the thumbnails map.
 * The rail's element serves both as the root of that watching and as the list whose selected child
 * is scrolled into sight.
 */
import { type RefObject, useEffect, useEffectEvent, useRef } from "react";
import { cn } from "@/client/kit/cn";
import { Spinner } from "@/client/kit/feedback/spinner";
import type { PresentationDeck } from "@/client/previews/presentation/package/slide-model";
import { SlideButton } from "./slide-button";
import type { SlideThumbnails } from "./use-slide-thumbnails";

/** What is nearer than this to the part in sight is drawn. */
const NEAR_MARGIN = "200px";

export interface SlideRailProps {
  readonly deck: PresentationDeck;
  readonly selectedIndex: number;
  readonly onSelect: (index: number) => void;
  readonly thumbnails: SlideThumbnails;
  readonly requestThumbnail: (index: number) => void;
}

/** All slides under one another, to choose from. */
export function SlideThumbnailRail({
  deck,
  selectedIndex,
  onSelect,
  thumbnails,
  requestThumbnail,
  className,
}: SlideRailProps & { readonly className?: string }) {
  const railRef = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // The button is found by its position, so the rail's direct children must stay one for each
    // slide, in the same order.
    const selected = railRef.current?.children[selectedIndex];
    // With "nearest" a button that is already in full sight doesn't move the rail.
    selected?.scrollIntoView({ block: "nearest" });
  }, [selectedIndex]);
  return (
    <div
      ref={railRef}
      className={cn("flex w-40 flex-col gap-1 overflow-y-auto overscroll-contain p-2", className)}
    >
      {deck.slides.map((slide, index) => (
        <SlideButton
          key={slide.path}
          {...{ index, selectedIndex, onSelect }}
          className="w-full items-start gap-1.5 rounded-lg p-1.5 hover:bg-accent aria-pressed:bg-accent-strong"
        >
          <span className="w-4 shrink-0 text-right text-muted-foreground text-xxs tabular-nums">
            {index + 1}
          </span>
          <ThumbnailBox
            railRef={railRef}
            picture={thumbnails.get(index)}
            onNear={() => requestThumbnail(index)}
          />
        </SlideButton>
      ))}
    </div>
  );
}

interface ThumbnailBoxProps {
  readonly railRef: RefObject<HTMLElement | null>;
  readonly picture: string | undefined;
  readonly onNear: () => void;
}

function ThumbnailBox({ railRef, picture, onNear }: ThumbnailBoxProps) {
  const boxRef = useRef<HTMLSpanElement>(null);
  // The parent passes a new function at each render. As an effect event it is called in its latest
  // form without the observer being made anew.
  const askForPicture = useEffectEvent(onNear);
  const isMissing = picture === undefined;
  useEffect(() => {
    // Once the picture is there, isMissing changes, the cleanup drops the observer and no other
    // one is made.
    if (!isMissing || !boxRef.current) return undefined;
    const observer = new IntersectionObserver(
      (entries) => {
        // An observer also reports right after it starts, even for a box that is far away.
        if (entries.some(({ isIntersecting }) => isIntersecting)) askForPicture();
      },
      { root: railRef.current, rootMargin: NEAR_MARGIN },
    );
    observer.observe(boxRef.current);
    return () => observer.disconnect();
  }, [isMissing, railRef]);
  return (
    <span
      ref={boxRef}
      className="flex aspect-video min-w-0 flex-1 items-center justify-center overflow-hidden rounded-sm border border-border bg-white"
    >
      {picture ? <img src={picture} alt="" className="size-full object-cover" /> : <Spinner size="xs" />}
    </span>
  );
}
