/*
 * Measures its box, works out how large the slide is in it, and has the slide drawn on a canvas of
 * that size. The drawing, the element around the canvas and the comment layer share this one size,
 * which keeps comments exactly over the picture. The canvas is rendered even before the box is
 * measured.
 */
import { useRef } from "react";
import { cn } from "@/client/kit/cn";
import { useElementSize } from "@/client/previews/header/use-element-size";
import type { PresentationDeck } from "@/client/previews/presentation/package/slide-model";
import { type SlideAnnotationContext, SlideAnnotationLayer } from "./slide-annotation-layer";
import { type SlideFit, slideDisplaySize } from "./slide-size";
import { useDrawnSlide } from "./use-drawn-slide";

interface SlideCanvasViewProps {
  readonly deck: PresentationDeck;
  readonly slideIndex: number;
  /** Names the picture. */
  readonly label: string;
  readonly fit?: SlideFit;
  readonly className?: string;
  /** Without it nobody comments on the slide, or sees comments. */
  readonly annotationContext?: SlideAnnotationContext;
}

/** One slide, as large as its box allows. */
export function SlideCanvasView({
  deck,
  slideIndex,
  label,
  fit = "contain",
  className,
  annotationContext,
}: SlideCanvasViewProps) {
  const canvasRef = useRef<HTMLCanvasElement>(null);
  const { ref, size: box } = useElementSize();
  // Undefined until the box is measured. The deck serves as the slide's size: at 9,144,000 by
  // 5,143,500, a box of 1000 by 600 gives 1000 by 562 for "contain" and 1067 by 600 for "cover".
  const size = box && slideDisplaySize(box, deck, fit);
  useDrawnSlide(canvasRef, deck, slideIndex, size);
  return (
    <div
      ref={ref}
      className={cn(
        "flex size-full min-h-0 min-w-0 items-center justify-center",
        fit === "cover" && "overflow-hidden",
        className,
      )}
    >
      <div className="relative shrink-0" style={size}>
        <canvas
          ref={canvasRef}
          role="img"
          aria-label={label}
          className={cn("size-full bg-white", fit === "contain" && "rounded-sm shadow-popover")}
        />
        {size && annotationContext && (
          <SlideAnnotationLayer
            // A comment that is being written belongs to the slide that it was begun on.
            key={slideIndex}
            {...annotationContext}
            slideIndex={slideIndex}
            slideSize={deck}
            displaySize={size}
            canvasRef={canvasRef}
          />
        )}
      </div>
    </div>
  );
}
