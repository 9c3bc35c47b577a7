/*
 * Holds the selected slide and hands it to what shows or changes it: the pager, a rail, the canvas
 * and the slideshow. The measured width decides between a rail of thumbnails and one of ticks. The
 * slideshow takes the selected slide as its start and counts on its own from there, so closing it
 * returns to the slide that was left.
 */
import { useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { AnnotateToggle } from "@/client/previews/annotations/annotate-toggle";
import { useFileAnnotations } from "@/client/previews/annotations/use-file-annotations";
import type { PreviewProps } from "@/client/previews/files/preview-props";
import { PreviewHeaderPortal } from "@/client/previews/header/preview-header-controls";
import { PreviewPager } from "@/client/previews/header/preview-pager";
import { PreviewErrorState, PreviewSurface } from "@/client/previews/header/preview-states";
import { useElementSize } from "@/client/previews/header/use-element-size";
import type { PresentationDeck } from "@/client/previews/presentation/package/slide-model";
import { PresentationSlideshow } from "./presentation-slideshow";
import { SlideCanvasView } from "./slide-canvas-view";
import { SlideThumbnailRail } from "./slide-thumbnail-rail";
import { SlideTickRail } from "./slide-tick-rail";
import { useSlideThumbnails } from "./use-slide-thumbnails";

/** Beside the thumbnails a slide still is large enough to be read. */
const WIDE_LAYOUT_PX = 640;

interface PresentationViewerProps {
  readonly file: PreviewProps;
  readonly deck: PresentationDeck;
}

/** One slide at a time, beside what leads to the others. */
export function PresentationViewer({ file, deck }: PresentationViewerProps) {
  const [index, setIndex] = useState(0);
  const [wantsToAnnotate, setWantsToAnnotate] = useState(false);
  const fileAnnotations = useFileAnnotations(file);
  // Derived instead of stored: when comments become disabled, annotating ends at once, without an
  // effect to reset the wish.
  const isAnnotating = wantsToAnnotate && fileAnnotations.isEnabled;
  // Undefined means that no show is open. The first slide's index is 0, so this has to be compared
  // with undefined and not tested for truth.
  const [slideshowStart, setSlideshowStart] = useState<number>();
  const { ref, size } = useElementSize();
  const slideThumbnails = useSlideThumbnails(deck);
  const count = deck.slides.length;
  // Stands after the hooks, which React needs in the same order at every render. From here on
  // `count - 1` is a valid index.
  if (count === 0) return <PreviewErrorState />;

  // A width of 640 gets the thumbnails, 639 the ticks. Until the box is measured neither rail is
  // drawn, so the wrong one doesn't flash up.
  const isWide = size !== undefined && size.width >= WIDE_LAYOUT_PX;
  // Both rails take the same props, so the selection outlasts a change from one to the other.
  const rail = { deck, selectedIndex: index, onSelect: setIndex, ...slideThumbnails };
  return (
    <PreviewSurface>
      <PreviewPager
        index={index}
        count={count}
        unit="slide"
        onPrevious={() => setIndex(Math.max(index - 1, 0))}
        onNext={() => setIndex(Math.min(index + 1, count - 1))}
      />
      <PreviewHeaderPortal>
        {fileAnnotations.isEnabled && (
          <AnnotateToggle isAnnotating={isAnnotating} onToggle={() => setWantsToAnnotate(!isAnnotating)} />
        )}
        <Button
          variant="ghost"
          size="xs"
          analyticsId="present-presentation"
          analyticsCategory="canvas-attachment-panel"
          onClick={() => setSlideshowStart(index)}
        >
          <Icon name="IconPresentation" size={14} />
          Present
        </Button>
      </PreviewHeaderPortal>
      <div ref={ref} className="relative flex size-full min-h-0">
        {size && (isWide ? <SlideThumbnailRail {...rail} /> : <SlideTickRail {...rail} />)}
        <SlideCanvasView
          deck={deck}
          slideIndex={index}
          label={`Slide ${index + 1}`}
          annotationContext={{ fileName: file.fileName, isAnnotating, fileAnnotations }}
          className={cn("flex-1 p-4", !isWide && "ml-4")}
        />
      </div>
      {slideshowStart !== undefined && (
        <PresentationSlideshow
          deck={deck}
          startIndex={slideshowStart}
          onClose={() => setSlideshowStart(undefined)}
        />
      )}
    </PreviewSurface>
  );
}
