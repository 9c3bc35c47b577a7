/*
 * Loads a stored presentation by its id and chooses what to draw: an error with a retry, a loading
 * state, the first slide alone, or the whole viewer. The error is checked before the deck, so it
 * shows even if a deck is at hand.
 */
import type { PreviewProps } from "@/client/previews/files/preview-props";
import {
  PreviewErrorState,
  PreviewLoadingState,
  PreviewSurface,
} from "@/client/previews/header/preview-states";
import type { PresentationDeck } from "@/client/previews/presentation/package/slide-model";
import { PresentationViewer } from "./presentation-viewer";
import { SlideCanvasView } from "./slide-canvas-view";
import { usePresentationDeck } from "./use-presentation-deck";

/** A stored presentation in place, or its first slide as a thumbnail. */
export function PresentationPreview(file: PreviewProps) {
  const { fileId, thumbnail = false } = file;
  const { deck, isError, isFetching, refetch } = usePresentationDeck(fileId);
  if (isError) return <PreviewErrorState onRetry={() => void refetch()} isRetrying={isFetching} />;
  if (!deck) return <PreviewLoadingState />;
  if (thumbnail) return <PresentationFirstSlideThumbnail deck={deck} />;
  // Another file gets a new viewer through the key; otherwise the slide index of the last one
  // would carry over.
  return <PresentationViewer key={fileId} file={file} deck={deck} />;
}

function PresentationFirstSlideThumbnail({ deck }: { readonly deck: PresentationDeck }) {
  if (deck.slides.length === 0) return <PreviewErrorState />;
  return (
    <PreviewSurface className="bg-white">
      <SlideCanvasView deck={deck} slideIndex={0} label="First slide preview" fit="cover" />
    </PreviewSurface>
  );
}
