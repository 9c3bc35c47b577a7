/*
 * Shows a stored PDF with its pager, zoom menu and comments. The query's bytes go to
 * `usePdfViewer` together with the two elements that its refs point at, and the state that comes
 * back drives the header and the comment layers. The viewer fills the pages' element itself, so
 * React draws nothing into it and puts the comments in a sibling above, placed by the measured
 * layout.
 */
import { useQuery } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { cn } from "@/client/kit/cn";
import { AnnotateToggle } from "../annotations/annotate-toggle";
import { useFileAnnotations } from "../annotations/use-file-annotations";
import type { PreviewProps } from "../files/preview-props";
import { useFloatingHeaderInset } from "../header/preview-header-context";
import { PreviewHeaderPortal } from "../header/preview-header-controls";
import { PreviewPager } from "../header/preview-pager";
import { PreviewErrorState, PreviewLoadingState, PreviewSurface } from "../header/preview-states";
import { formatZoom, PreviewZoomMenu } from "../header/preview-zoom-menu";
import { pdfBytesQueryOptions } from "./pdf-bytes";
import { PdfPageAnnotationLayer } from "./pdf-page-annotation-layer";
import { usePdfViewer } from "./use-pdf-viewer";
import "./pdf-viewer.css";

/** The pages of a PDF, one below the other. */
export function PdfPreview(props: PreviewProps) {
  const { fileId, fileName, thumbnail = false } = props;
  const { data: bytes, isError, isFetching, refetch } = useQuery(pdfBytesQueryOptions(fileId));
  const { containerRef, pagesRef, viewer, state } = usePdfViewer(bytes, thumbnail);
  const { status, pageCount, currentPage, zoomMode, scale, layout } = state;
  const fileAnnotations = useFileAnnotations(props);
  const [wantsToAnnotate, setWantsToAnnotate] = useState(false);
  const headerInset = useFloatingHeaderInset();
  // Derived and not stored: when commenting becomes unavailable the mode ends at once, and the
  // wish is still there if it becomes available again.
  const isAnnotating = wantsToAnnotate && fileAnnotations.isEnabled;
  // A comment that is being written stays open when the mode ends.
  const [hasLayers, setHasLayers] = useState(false);
  const needsLayers = !thumbnail && (isAnnotating || fileAnnotations.attachments.length > 0);
  // Set while rendering, so React renders again before it shows anything. The check of `hasLayers`
  // keeps this from going round in circles, and nothing sets it back to false.
  if (needsLayers && !hasLayers) setHasLayers(true);
  // A newly mounted viewer doesn't measure its pages until it is told to, so this has to run again
  // for each viewer and not just when the layers first appear.
  useEffect(() => {
    if (hasLayers) viewer?.followPages();
  }, [hasLayers, viewer]);

  // Only a failed fetch can be tried again. When the viewer failed, the bytes are already in the
  // cache, and asking for them again would bring the same ones.
  if (isError || status === "failed") {
    return (
      <PreviewErrorState
        title="Failed to load PDF preview"
        onRetry={isError ? () => void refetch() : undefined}
        isRetrying={isFetching}
      />
    );
  }
  // The container is there from the first render, with the loading state laid over it, because the
  // viewer needs both elements before it can start. The comment layer lies inside the container so
  // that it scrolls with the pages, and lets the pointer through to the text. Pager and menu wait
  // for the page count, and the pager's steps are held between 1 and that count.
  return (
    <PreviewSurface>
      <div
        ref={containerRef}
        className={cn(
          "absolute inset-0",
          thumbnail ? "pointer-events-none overflow-hidden" : "overflow-auto",
        )}
      >
        <div ref={pagesRef} className="pdfViewer" style={{ paddingTop: headerInset || undefined }} />
        {hasLayers && (
          <div
            className="pointer-events-none absolute top-0 left-0"
            style={{ width: layout.width, height: layout.height }}
          >
            {layout.hosts.map((host) => (
              <PdfPageAnnotationLayer
                key={host.pageNumber}
                {...{ host, pageCount, scale, fileName, isAnnotating, fileAnnotations }}
              />
            ))}
          </div>
        )}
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
            {fileAnnotations.isEnabled && (
              <AnnotateToggle
                isAnnotating={isAnnotating}
                onToggle={() => setWantsToAnnotate(!isAnnotating)}
              />
            )}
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
