import { oncePerFrame } from "@/client/core/ui/once-per-frame";
import type {
  FrameDocumentSpot,
  FramePoint,
  FrameRect,
  PreviewDocumentState,
} from "@/shared/previews/frame-messages";

// A page that isn't parted into sheets counts as one, so that what is marked on it goes along when it is scrolled.

export function wholePageState(): PreviewDocumentState {
  const rect = wholePage();
  const pages = [{ pageNumber: 1, rect }];
  return { currentPage: 1, pageCount: 1, naturalPageWidth: rect.width, zoom: 1, pages };
}

export function spotOnWholePage(spot: FrameRect | FramePoint): FrameDocumentSpot {
  const { x, y, width, height } = wholePage();
  const onPage = { x: spot.x - x, y: spot.y - y };
  return {
    documentPageNumber: 1,
    documentPageCount: 1,
    documentPageSize: { width, height },
    ...("width" in spot
      ? { documentPageRect: { ...onPage, width: spot.width, height: spot.height } }
      : { documentPagePoint: onPage }),
  };
}

/** Calls back when the page has moved, once in each animation frame. */
export function followWholePage(tellMoved: () => void): void {
  const moveSoon = oncePerFrame(tellMoved);
  addEventListener("scroll", () => moveSoon(), { passive: true });
  addEventListener("resize", () => moveSoon());
}

function wholePage(): FrameRect {
  const { scrollWidth, scrollHeight } = document.documentElement;
  return { x: -scrollX, y: -scrollY, width: scrollWidth, height: scrollHeight };
}
