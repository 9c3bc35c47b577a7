/*
 * Mounts a viewer once there are bytes and both elements, and mirrors what it reports in React
 * state. New bytes or another thumbnail setting unmount the old viewer before the next is mounted.
 */
import { useEffect, useRef, useState } from "react";
import { type MountedPdfViewer, mountPdfViewer } from "./mount-pdf-viewer";
import { INITIAL_PDF_STATE } from "./pdf-view-state";

/** Draws a document into the element that gets `pagesRef`, inside the one with `containerRef`, once its bytes are there. */
export function usePdfViewer(bytes: ArrayBuffer | undefined, thumbnail: boolean) {
  const containerRef = useRef<HTMLDivElement>(null);
  const pagesRef = useRef<HTMLDivElement>(null);
  const [viewer, setViewer] = useState<MountedPdfViewer>();
  const [state, setState] = useState(INITIAL_PDF_STATE);

  useEffect(() => {
    const [container, pages] = [containerRef.current, pagesRef.current];
    // Refs don't start the effect again, so both elements must be rendered by the time the bytes
    // arrive.
    if (!bytes || !container || !pages) return undefined;
    const mounted = mountPdfViewer({
      container,
      pages,
      bytes,
      thumbnail,
      onChange: (change) => setState((current) => ({ ...current, ...change })),
    });
    setViewer(mounted);
    return () => {
      // The next document then starts from "loading" rather than with the last one's pages.
      mounted.unmount();
      setState(INITIAL_PDF_STATE);
    };
  }, [bytes, thumbnail]);

  return { containerRef, pagesRef, viewer, state };
}
