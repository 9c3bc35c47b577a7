// The builds for browsers that aren't the newest. The viewer's module looks for the library in the window while it
// loads: it must stand second.
export {
  AnnotationEditorType,
  AnnotationMode,
  getDocument,
  PDFWorker,
} from "pdfjs-dist/legacy/build/pdf.mjs";
export { EventBus, LinkTarget, PDFLinkService, PDFViewer } from "pdfjs-dist/legacy/web/pdf_viewer.mjs";
