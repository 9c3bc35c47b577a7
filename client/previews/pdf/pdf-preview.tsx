import { useQuery } from "@tanstack/react-query";
import { cn } from "@/client/kit/cn";
import type { PreviewProps } from "../files/preview-props";
import { PreviewHeaderPortal } from "../header/preview-header-controls";
import { PreviewPager } from "../header/preview-pager";
import { PreviewErrorState, PreviewLoadingState, PreviewSurface } from "../header/preview-states";
import { formatZoom, PreviewZoomMenu } from "../header/preview-zoom-menu";
import { pdfBytesQueryOptions } from "./pdf-bytes";
import { usePdfViewer } from "./use-pdf-viewer";
import "./pdf-viewer.css";

/** The pages of a PDF one below the other. */
export function PdfPreview({ fileId, thumbnail = false }: PreviewProps) {
  const { data: bytes, isError, isFetching, refetch } = useQuery(pdfBytesQueryOptions(fileId));
  const { containerRef, pagesRef, viewer, state } = usePdfViewer(bytes, thumbnail);
  const { status, pageCount, currentPage, zoomMode, scale } = state;

  if (isError || status === "failed") {
    return (
      <PreviewErrorState
        title="Failed to load PDF preview"
        onRetry={isError ? () => void refetch() : undefined}
        isRetrying={isFetching}
      />
    );
  }
  return (
    <PreviewSurface>
      <div
        ref={containerRef}
        className={cn(
          "absolute inset-0",
          thumbnail ? "pointer-events-none overflow-hidden" : "overflow-auto",
        )}
      >
        <div ref={pagesRef} className="pdfViewer" />
      </div>
      {status === "loading" && (
        <div className="absolute inset-0">
          <PreviewLoadingState />
        </div>
      )}
      {!thumbnail && viewer && pageCount > 0 && (
        <>
          <PreviewPager
            index={currentPage - 1}
            count={pageCount}
            unit="page"
            onPrevious={() => viewer.scrollToPage(Math.max(currentPage - 1, 1))}
            onNext={() => viewer.scrollToPage(Math.min(currentPage + 1, pageCount))}
          />
          <PreviewHeaderPortal>
            <PreviewZoomMenu
              label={zoomMode === "fit" ? "Fit" : formatZoom(scale)}
              analyticsPrefix="pdf"
              onZoom={viewer.zoomTo}
              onFit={viewer.zoomToFit}
            />
          </PreviewHeaderPortal>
        </>
      )}
    </PreviewSurface>
  );
}
