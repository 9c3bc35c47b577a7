// The builds for browsers that aren't the newest. The viewer's module looks for the library in the window while it
// loads: it must stand second.
import { GlobalWorkerOptions } from "pdfjs-dist/legacy/build/pdf.mjs";
import "pdfjs-dist/legacy/web/pdf_viewer.mjs";
import workerAddress from "pdfjs-dist/legacy/build/pdf.worker.min.mjs?url";

export { AnnotationEditorType, AnnotationMode, getDocument } from "pdfjs-dist/legacy/build/pdf.mjs";
export { EventBus, LinkTarget, PDFLinkService, PDFViewer } from "pdfjs-dist/legacy/web/pdf_viewer.mjs";

GlobalWorkerOptions.workerSrc = workerAddress;
