import type { PDFDocumentLoadingTask, PDFDocumentProxy } from "pdfjs-dist";
import type { PDFViewer } from "pdfjs-dist/web/pdf_viewer.mjs";

type PdfLibrary = typeof import("./load-pdf-library");

/** Fonts, tables of East Asian writing and decoders that files leave out. */
const DATA_ADDRESS = "/assets/pdf/";

const NO_TEXT_LAYER = 0;

interface ViewerOptions {
  readonly container: HTMLDivElement;
  readonly pages: HTMLDivElement;
  readonly thumbnail: boolean;
  readonly redrawMs: number;
  readonly signal: AbortSignal;
}

/** Shows pages to look at and to select text in. Nothing in them runs or can be filled in. */
export function createPdfViewer(library: PdfLibrary, options: ViewerOptions): PDFViewer {
  const { AnnotationEditorType, AnnotationMode, EventBus, LinkTarget, PDFLinkService, PDFViewer } = library;
  const { container, pages, thumbnail, redrawMs, signal } = options;
  const eventBus = new EventBus();
  const linkService = new PDFLinkService({
    eventBus,
    externalLinkTarget: LinkTarget.BLANK,
    externalLinkRel: "noopener noreferrer",
  });
  // The library's types don't know of the signal.
  const viewerOptions = {
    container,
    viewer: pages,
    eventBus,
    linkService,
    annotationMode: AnnotationMode.DISABLE,
    annotationEditorMode: AnnotationEditorType.DISABLE,
    enableDetailCanvas: true,
    enableOptimizedPartialRendering: true,
    minDurationToUpdateCanvas: redrawMs,
    removePageBorders: thumbnail,
    ...(thumbnail && { textLayerMode: NO_TEXT_LAYER }),
    abortSignal: signal,
  };
  const viewer = new PDFViewer(viewerOptions);
  linkService.setViewer(viewer);
  return viewer;
}

interface DocumentOptions {
  readonly bytes: ArrayBuffer;
  readonly worker: Worker;
  readonly thumbnail: boolean;
}

export function openPdfDocument(
  { getDocument, PDFWorker }: PdfLibrary,
  { bytes, worker, thumbnail }: DocumentOptions,
): PDFDocumentLoadingTask {
  return getDocument({
    // The library takes what it is given away from the page, and the cached bytes are needed again.
    data: bytes.slice(0),
    worker: PDFWorker.create({ port: worker }),
    isEvalSupported: false,
    // Those of this machine may have other widths than the file reckons with.
    useSystemFonts: false,
    disableAutoFetch: thumbnail,
    cMapUrl: `${DATA_ADDRESS}cmaps/`,
    iccUrl: `${DATA_ADDRESS}iccs/`,
    standardFontDataUrl: `${DATA_ADDRESS}standard_fonts/`,
    wasmUrl: `${DATA_ADDRESS}wasm/`,
  });
}

/** A viewer without its layer of fields and notes leaves them out of the picture too: filled-in forms would look empty. */
export function drawFieldsAndNotes(document: PDFDocumentProxy, annotationMode: number): void {
  const getPage = document.getPage.bind(document);
  document.getPage = async (pageNumber) => {
    const page = await getPage(pageNumber);
    const { render } = Object.getPrototypeOf(page) as typeof page;
    page.render = (options) => render.call(page, { ...options, annotationMode });
    return page;
  };
}
