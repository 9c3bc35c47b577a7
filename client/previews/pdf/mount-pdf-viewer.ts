import type { PDFDocumentLoadingTask } from "pdfjs-dist";
import type { PDFViewer } from "pdfjs-dist/web/pdf_viewer.mjs";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { oncePerFrame } from "@/client/core/ui/once-per-frame";
import { createPdfViewer, drawFieldsAndNotes, openPdfDocument } from "./create-pdf-viewer";
import { followSize, followZoomWheel } from "./follow-container";
import { pdfLibrary } from "./pdf-library";
import { EMPTY_LAYOUT, isSameLayout, measurePdfPageLayout } from "./pdf-page-layout";
import type { PdfViewState } from "./pdf-view-state";
import { takePdfWorker } from "./pdf-worker";

/** While somebody zooms, pages are stretched and only drawn anew when this much time has passed. */
const REDRAW_MS = 300;
/** The viewer's zoom goes in whole percents. */
const HALF_A_PERCENT = 0.0051;

/** With its last answer the worker lets go of the document's fonts. One that hangs gives none. */
const LAST_WORDS_MS = 2_000;

interface PdfViewerOptions {
  /** Scrolls, and lies absolutely in its parent. */
  readonly container: HTMLDivElement;
  /** Stands in the container and takes the pages. */
  readonly pages: HTMLDivElement;
  readonly bytes: ArrayBuffer;
  readonly thumbnail: boolean;
  readonly onChange: (change: Partial<PdfViewState>) => void;
}

export interface MountedPdfViewer {
  readonly zoomTo: (scale: number) => void;
  readonly zoomToFit: () => void;
  readonly scrollToPage: (pageNumber: number) => void;
  /** From now on `layout` tells where the pages stand. Until somebody needs it, no zoom and no page waits for that. */
  readonly followPages: () => void;
  readonly unmount: () => void;
}

/** Draws a document's pages into an element, and tells of everything that changes there. */
export function mountPdfViewer(options: PdfViewerOptions): MountedPdfViewer {
  const { container, pages, bytes, thumbnail, onChange } = options;
  const lifetime = new AbortController();
  const { signal } = lifetime;
  const worker = takePdfWorker();
  let viewer: PDFViewer | undefined;
  let loadingTask: PDFDocumentLoadingTask | undefined;
  let zoomMode: PdfViewState["zoomMode"] = "fit";
  let wheelScale = 1;
  let layout = EMPTY_LAYOUT;
  let isFollowed = false;

  const measure = (): Partial<PdfViewState> => {
    if (!isFollowed) return {};
    const measured = measurePdfPageLayout(pages);
    if (isSameLayout(layout, measured)) return {};
    layout = measured;
    return { layout };
  };
  const measureSoon = oncePerFrame(() => {
    // A page may still be drawn when the viewer ends.
    if (signal.aborted) return;
    const change = measure();
    if (change.layout) onChange(change);
  });
  const zoom = (mode: PdfViewState["zoomMode"], change: (viewer: PDFViewer) => void) => {
    if (!viewer?.pdfDocument) return;
    zoomMode = mode;
    change(viewer);
    onChange({ zoomMode, scale: viewer.currentScale, ...measure() });
  };
  const zoomToFit = () => {
    // Out of sight there is no width to fit.
    if (container.clientWidth === 0) return;
    zoom("fit", (viewer) => {
      viewer.currentScaleValue = "page-width";
    });
  };

  const load = async () => {
    const library = await pdfLibrary.load();
    if (signal.aborted) return;
    viewer = createPdfViewer(library, { container, pages, thumbnail, redrawMs: REDRAW_MS, signal });
    const { eventBus, linkService } = viewer;
    eventBus.on("pagechanging", ({ pageNumber }: { pageNumber: number }) => {
      onChange({ currentPage: pageNumber });
    });
    eventBus.on("pagesinit", () => {
      zoomToFit();
      if (!thumbnail) container.scrollTop = 0;
      onChange({ status: "shown" });
    });
    eventBus.on("pagerendered", measureSoon);

    loadingTask = openPdfDocument(library, { bytes, worker, thumbnail });
    const document = await loadingTask.promise;
    if (signal.aborted) return;
    onChange({ pageCount: document.numPages });
    drawFieldsAndNotes(document, library.AnnotationMode.ENABLE);
    linkService.setDocument(document);
    viewer.setDocument(document);
    // Of a file that was cut off, the first page can be the one that is missing.
    await viewer.pagesPromise;
  };
  const fail = (error: unknown) => {
    if (signal.aborted) return;
    appBridge.logger.error("Failed to render PDF preview", { error });
    onChange({ status: "failed" });
  };
  worker.addEventListener("error", ({ message }) => fail(new Error(message)), { signal });
  load().catch(fail);

  followSize(container, signal, () => (zoomMode === "fit" ? zoomToFit() : measureSoon()));
  if (!thumbnail) {
    followZoomWheel(container, signal, (factor, origin) => {
      zoom("manual", (viewer) => {
        const { currentScale } = viewer;
        // Slow fingers move less than a percent a frame, which must add up.
        if (Math.abs(wheelScale - currentScale) > HALF_A_PERCENT) wheelScale = currentScale;
        wheelScale *= factor;
        viewer.updateScale({ scaleFactor: wheelScale / currentScale, drawingDelay: REDRAW_MS, origin });
      });
    });
  }

  return {
    zoomTo(scale) {
      zoom("manual", (viewer) => {
        viewer.currentScale = scale;
      });
    },
    zoomToFit,
    scrollToPage(pageNumber) {
      viewer?.scrollPageIntoView({ pageNumber });
      // The room above the first page is kept above the others too: a header may float there.
      container.scrollTop -= Number.parseFloat(getComputedStyle(pages).paddingTop);
    },
    followPages() {
      isFollowed = true;
      measureSoon();
    },
    unmount() {
      lifetime.abort();
      viewer?.linkService.setDocument(null);
      viewer?.setDocument(null as never);
      void loadingTask?.destroy();
      setTimeout(() => worker.terminate(), LAST_WORDS_MS);
    },
  };
}
