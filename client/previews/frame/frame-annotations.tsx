/*
 * Puts an overlay on a framed page, which shows the annotations there are and takes new ones. A
 * picked point or region goes through the channel to the page, and the answer is made into a
 * target; the picture of it is asked for in the same way. Where the document lies comes from
 * `DocumentView`: rendering subscribes to it, while the asynchronous steps read `view.shown()` at
 * the moment they need it. Turns of the wheel land on the overlay, so they are passed on to the
 * zoom or to `scroll`.
 */
import { useEffect, useRef, useState, useSyncExternalStore } from "react";
import { showInfoToast } from "@/client/kit/feedback/show-toasts";
import { isRecord } from "@/shared/plain-values";
import { AnnotationOverlay } from "../annotations/annotation-overlay";
import { isTarget } from "../annotations/annotation-target";
import type { AnnotationSelection } from "../annotations/geometry";
import { type ScreenshotAttachment, screenshotFromDataUrl } from "../annotations/screenshots";
import type { FileAnnotations } from "../annotations/use-file-annotations";
import type { DocumentView } from "./document-view";
import type { FrameChannel } from "./frame-channel";
import { createHoverHighlight } from "./hover-highlight";
import {
  elementTarget,
  type HtmlTarget,
  pictureRect,
  regionTarget,
  selectionOnPage,
  targetSelection,
} from "./html-targets";
import { createWheelScroll } from "./wheel-scroll";

interface FrameAnnotationsProps {
  readonly fileAnnotations: FileAnnotations;
  readonly fileName: string;
  /** Stands in the names of pictures. */
  readonly fileKind: string;
  readonly isAnnotating: boolean;
  readonly channel: FrameChannel;
  readonly view: DocumentView;
  /** Whether the wheel zooms with Ctrl held. */
  readonly zooms: boolean;
}

/** Lies over a framed page, and asks it what is where. */
export function FrameAnnotations({
  fileAnnotations,
  fileName,
  fileKind,
  isAnnotating,
  channel,
  view,
  zooms,
}: FrameAnnotationsProps) {
  const layer = useRef<HTMLDivElement>(null);
  // `view.shown` gives the same object until something changes, which this hook needs: a new
  // object each time would render without end.
  const { document, isZooming } = useSyncExternalStore(view.subscribe, view.shown);
  const { attachments, add, updateBody } = fileAnnotations;
  const [hovered, setHovered] = useState<AnnotationSelection>();
  // Made once for each mount, with the channel of the first render.
  const [hover] = useState(() => createHoverHighlight(channel, setHovered));
  const [scroll] = useState(() => createWheelScroll(channel));

  // `hover.drop` is returned and not called: it runs as the cleanup, when annotating ends or the
  // component goes away.
  useEffect(() => (isAnnotating ? hover.drop : undefined), [isAnnotating, hover]);
  useEffect(() => scroll.cancel, [scroll]);

  const createTarget = async (selection: AnnotationSelection) => {
    // Without a frame `ask` would reject, so no target is made.
    if (!channel.isReady()) return undefined;
    const target =
      selection.kind === "region"
        ? regionTarget(await channel.ask("viewport-size", { rect: selection.rect }), selection.rect)
        : elementTarget(await channel.ask("describe-point", { point: selection.point }));
    // A region stays as it was drawn, while an element's selection comes from what the page
    // answered. The document is read after the wait, because the one from the render may have
    // moved since.
    return {
      target,
      selection: selection.kind === "region" ? selection : targetSelection(target, view.shown().document),
    };
  };
  const captureScreenshot = async (target: HtmlTarget): Promise<ScreenshotAttachment | undefined> => {
    const rect = pictureRect(target, view.shown().document);
    // Without a rectangle the page isn't asked, and the annotation has no picture.
    if (!rect) return undefined;
    const answer = await channel.ask("capture-region", { rect });
    const part = target.type === "html_region" ? "region" : "element";
    const address = isRecord(answer) ? String(answer.screenshotDataUrl) : "";
    // A region in a file "report" of the kind "html" gives "report-html-region-annotation.png".
    return screenshotFromDataUrl(address, `${fileName}-${fileKind}-${part}-annotation.png`);
  };
  const handlePreviewWheel = (event: WheelEvent) => {
    // Keeps the browser from its own answer to the wheel, which with Ctrl held would zoom the
    // whole window.
    event.preventDefault();
    hover.drop();
    // Where the page doesn't zoom, the wheel scrolls even with Ctrl held.
    if (zooms && event.ctrlKey) view.turnWheel(event.deltaY);
    else if (layer.current) scroll.turn(event, layer.current);
  };

  return (
    <div ref={layer} className="pointer-events-none absolute inset-0 overflow-hidden">
      <AnnotationOverlay<HtmlTarget>
        isAnnotating={isAnnotating}
        createTarget={createTarget}
        captureScreenshot={captureScreenshot}
        onSubmit={add}
        onInvalidSelection={({ kind }) => {
          if (kind === "region") showInfoToast("Select a visible HTML region");
        }}
        hoverSelection={hovered}
        onHoverPoint={hover.follow}
        onWheel={handlePreviewWheel}
        resolveSelection={(target, selection) => selectionOnPage(target, document) ?? selection}
        suppressTransientSelection={isZooming}
        annotations={attachments.flatMap((attachment, index) => {
          const { target } = attachment;
          // Skipped attachments keep their number, as `index` counts them too. If the second of
          // three isn't on an HTML page, the labels are 1 and 3, and the next one is 4.
          if (!isTarget(target, "html_element", "html_region")) return [];
          return {
            id: attachment.localId,
            label: index + 1,
            body: attachment.body,
            target,
            selection: targetSelection(target, document),
            onUpdateBody: (body: string) => updateBody(attachment, body),
          };
        })}
        nextAnnotationLabel={attachments.length + 1}
      />
    </div>
  );
}
