/*
 * Draws a page from a given address in a sandboxed iframe and lays marks, a pager and a zoom menu
 * around it. One channel and one document view are made per mount: the channel is given the
 * iframe, and the view talks through the channel. What the view has learned flows back by
 * subscription into the pager and the zoom label, whose buttons call the view again. The address
 * is set in an effect, not in the markup, so that an app's data bridge is connected before the
 * page starts to load.
 */
import { useEffect, useRef, useState, useSyncExternalStore } from "react";
import { useLastingEffect } from "@/client/core/ui/page-view";
import { cn } from "@/client/kit/cn";
import { AnnotateToggle } from "../annotations/annotate-toggle";
import { useFileAnnotations } from "../annotations/use-file-annotations";
import { useFloatingHeaderInset } from "../header/preview-header-context";
import { PreviewHeaderPortal } from "../header/preview-header-controls";
import { PreviewPager } from "../header/preview-pager";
import { PreviewSurface } from "../header/preview-states";
import { formatZoom, PreviewZoomMenu } from "../header/preview-zoom-menu";
import { useElementSize } from "../header/use-element-size";
import { appDataBridge } from "./app-data/app-data-bridge";
import { DocumentView } from "./document-view";
import { FrameAnnotations } from "./frame-annotations";
import { createFrameChannel } from "./frame-channel";
import type { PreviewUrlResult } from "./preview-url";

export interface FramedPageProps {
  /** The file or app that is shown. */
  readonly fileId: string;
  readonly fileName: string;
  readonly fileContentType: string;
  /** Stands in the names of the pictures that go with annotations. */
  readonly annotationScreenshotFileKind?: string;
  /** For documents in pages: the pager and the zoom. */
  readonly documentControls?: boolean;
  /** False in thumbnails and cards: the page takes no focus and doesn't scroll. */
  readonly interactionsEnabled?: boolean;
  readonly annotationsAllowed?: boolean;
  readonly preview: PreviewUrlResult;
}

/** The frame itself, and what is put around its page. */
export function FramedPage({
  fileId,
  fileName,
  fileContentType,
  annotationScreenshotFileKind = "html",
  documentControls = false,
  interactionsEnabled = true,
  annotationsAllowed = true,
  preview,
}: FramedPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  // The setter is left out on purpose of identity: the channel stays the same object for the life
  // of the mount, so effects that depend on it don't run again on a render.
  const [channel] = useState(createFrameChannel);
  const [view] = useState(() => new DocumentView(channel));
  // Both functions are passed bare, so they have to work without their object. The snapshot must
  // stay the same object until something changes, or React renders without end.
  const { document, zoom } = useSyncExternalStore(view.subscribe, view.shown);
  const container = useElementSize();
  const width = container.size?.width;
  const inset = useFloatingHeaderInset();
  const fileAnnotations = useFileAnnotations({ fileId, fileName, fileContentType });
  const hasAnnotations = annotationsAllowed && interactionsEnabled && fileAnnotations.isEnabled;
  const [wantsToAnnotate, setWantsToAnnotate] = useState(false);
  // Derived, not stored: annotating ends at once when annotations become unavailable, and comes
  // back with them, because the wish itself is kept.
  const isAnnotating = hasAnnotations && wantsToAnnotate;

  // Refs are filled before effects run, so the iframe is there. The cleanup gives up what is still
  // being asked when the frame goes away.
  useEffect(() => {
    channel.setFrame(frame.current);
    return channel.abort;
  }, [channel]);
  // Marks go along with what they are on.
  const isFollowed =
    documentControls || isAnnotating || (hasAnnotations && fileAnnotations.attachments.length > 0);
  useEffect(
    () => (isFollowed ? view.start(documentControls) : undefined),
    [isFollowed, documentControls, view],
  );
  // The width is undefined until the container has been measured, so the view has to cope with
  // that.
  useEffect(() => view.setPlace({ width, inset }), [view, width, inset]);

  // An app that waits behind another tab keeps its data.
  useLastingEffect(preview, ({ url, appId, bridgeNonce }) => {
    const iframe = frame.current;
    if (!iframe) return undefined;
    // The app may ask for its data as soon as it is loaded.
    const disconnect =
      appId && bridgeNonce ? appDataBridge.connect({ iframe, appId, bridgeNonce }) : undefined;
    // Setting the same address again would reload the page and lose its state. The property reads
    // back as a full, normalised address, so the comparison needs one in that form.
    if (iframe.src !== url) iframe.src = url;
    return disconnect;
  });

  // Before the document has told its figures the pager shows page 1 of 1. Pages count from 1 but
  // the pager's index from 0: page 3 of 3 gives index 2, and a further step is held at min(3, 4) =
  // 3.
  const currentPage = Math.max(1, document?.currentPage ?? 1);
  const pageCount = Math.max(1, document?.pageCount ?? 1);
  return (
    <PreviewSurface>
      <div ref={container.ref} className="size-full">
        <iframe
          ref={frame}
          title={fileName}
          sandbox="allow-scripts"
          referrerPolicy="no-referrer"
          // Most pages draw on a white ground without saying so.
          className={cn(
            "size-full border-0 bg-white scheme-light",
            !interactionsEnabled && "pointer-events-none",
          )}
          inert={!interactionsEnabled}
          tabIndex={interactionsEnabled ? undefined : -1}
          scrolling={interactionsEnabled ? undefined : "no"}
          onLoad={() => view.begin()}
        />
      </div>
      {hasAnnotations && (
        <FrameAnnotations
          fileAnnotations={fileAnnotations}
          fileName={fileName}
          fileKind={annotationScreenshotFileKind}
          isAnnotating={isAnnotating}
          channel={channel}
          view={view}
          zooms={documentControls}
        />
      )}
      {documentControls && (
        <PreviewPager
          unit="page"
          index={currentPage - 1}
          count={pageCount}
          onPrevious={() => view.turnTo(Math.max(1, currentPage - 1))}
          onNext={() => view.turnTo(Math.min(pageCount, currentPage + 1))}
        />
      )}
      <PreviewHeaderPortal>
        {hasAnnotations && (
          <AnnotateToggle
            isAnnotating={isAnnotating}
            onToggle={() => setWantsToAnnotate((current) => !current)}
          />
        )}
        {documentControls && (
          <PreviewZoomMenu
            label={formatZoom(zoom)}
            analyticsPrefix="docx"
            onZoom={(factor) => view.zoomTo({ mode: "manual", factor })}
            onFit={() => view.zoomTo({ mode: "fit" })}
          />
        )}
      </PreviewHeaderPortal>
    </PreviewSurface>
  );
}
