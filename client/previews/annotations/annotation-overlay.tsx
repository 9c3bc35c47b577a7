/*
 * Turns presses and drags over a surface into annotations, and draws the ones that exist. A
 * pointer press on the capture layer starts a drag; its release becomes a point or a region, which
 * goes to useAnnotationDraft. The draft that comes back is drawn as a highlight, a marker and a
 * comment box, whose text and submission the hook handles. Only the running drag is kept here. The
 * root lets presses through, so just the capture layer, the clickable markers and the comment box
 * take them.
 */
import { type PointerEvent, useEffect, useEffectEvent, useRef, useState } from "react";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { cn } from "@/client/kit/cn";
import { useElementSize } from "../header/use-element-size";
import { AnnotationCommentComposer } from "./annotation-comment-composer";
import { AnnotationRegionHighlight, AnnotationSelectionHighlight } from "./annotation-highlight";
import { AnnotationMarker } from "./annotation-marker";
import type { AnnotationTarget } from "./annotation-target";
import {
  type AnnotationSelection,
  clampPoint,
  commentBoxPlace,
  type Point,
  rectBetween,
  selectionAnchor,
  selectionOfDrag,
} from "./geometry";
import { type AnnotationMaker, type OverlayAnnotation, useAnnotationDraft } from "./use-annotation-draft";

/**
 * The members inherited from AnnotationMaker are not used here; they are gathered as "maker" and
 * handed to useAnnotationDraft.
 */
interface AnnotationOverlayProps<Target extends AnnotationTarget> extends AnnotationMaker<Target> {
  /** Whether presses mark spots; else the surface gets them. */
  readonly isAnnotating: boolean;
  /** What lies under the pointer. */
  readonly hoverSelection?: AnnotationSelection | undefined;
  /**
   * Called with undefined when a press begins or the pointer leaves, so that the owner can clear
   * its hoverSelection.
   */
  readonly onHoverPoint?: ((point: Point | undefined) => void) | undefined;
  /** The layer lies over the surface, and gets its wheel. */
  readonly onWheel?: ((event: WheelEvent) => void) | undefined;
  /** Where a marked spot lies now, on surfaces that scroll or zoom under the layer. */
  readonly resolveSelection?:
    | ((target: Target, selection: AnnotationSelection) => AnnotationSelection)
    | undefined;
  /** Leaves out what is only shown while something is being marked; markers and the comment box stay. */
  readonly suppressTransientSelection?: boolean;
  /**
   * Drawn at their own selection, without resolveSelection: on a surface that scrolls or zooms,
   * the owner has to pass places that are up to date.
   */
  readonly annotations?: readonly OverlayAnnotation<Target>[];
  /**
   * Shown on the marker of a new draft. Left out, it is the count plus one, so 4 after three
   * annotations; an owner whose labels have gaps should pass its own.
   */
  readonly nextAnnotationLabel?: number;
}

/**
 * A press that is still held, in layer pixels. The pointer's id keeps a second finger from moving
 * or ending it.
 */
interface Drag {
  readonly pointerId: number;
  readonly start: Point;
  readonly current: Point;
}

/** Lies exactly over a surface: shows what is annotated there, and takes new annotations. */
export function AnnotationOverlay<Target extends AnnotationTarget>({
  isAnnotating,
  hoverSelection,
  onHoverPoint,
  onWheel,
  resolveSelection = (_, selection) => selection,
  suppressTransientSelection = false,
  annotations = [],
  nextAnnotationLabel = annotations.length + 1,
  ...maker
}: AnnotationOverlayProps<Target>) {
  const [drag, setDrag] = useState<Drag>();
  const { ref, size } = useElementSize();
  const comment = useAnnotationDraft(isAnnotating, maker);
  const { draft } = comment;
  // Setting state while rendering makes React render again at once, and the check on drag ends the
  // repetition. Without it, a drag cut off by leaving the mode would still be there on return.
  if (drag && !isAnnotating) setDrag(undefined);
  // Has to stay below the hooks, which must run in every render. An open draft keeps the overlay
  // up even when the mode is off.
  if (!isAnnotating && !draft && annotations.length === 0) return null;

  const handleDown = (event: PointerEvent) => {
    if (comment.isBusy || event.button !== PRIMARY_BUTTON) return;
    onHoverPoint?.(undefined);
    // With a box open, a press beside it just closes it. No drag is started, so the release that
    // follows finds none and marks nothing.
    if (draft) {
      comment.close();
      return;
    }
    // Moves and the release now come to this layer even when the pointer leaves it; pointOnLayer
    // brings such points back to the edge.
    event.currentTarget.setPointerCapture(event.pointerId);
    const start = pointOnLayer(event);
    setDrag({ pointerId: event.pointerId, start, current: start });
  };
  const handleMove = (event: PointerEvent) => {
    if (drag) {
      if (drag.pointerId === event.pointerId) setDrag({ ...drag, current: pointOnLayer(event) });
    } else if (!draft && !comment.isBusy) {
      onHoverPoint?.(pointOnLayer(event));
    }
  };
  // Takes the end from the release itself, since the last move may lie a little behind it. The
  // drag is cleared first, so the loss of capture that follows the release has nothing left to
  // drop.
  const handleUp = (event: PointerEvent) => {
    if (drag?.pointerId !== event.pointerId) return;
    setDrag(undefined);
    void comment.select(selectionOfDrag(drag.start, pointOnLayer(event)));
  };
  // A cancelled pointer or a lost capture ends the drag without marking anything.
  const dropDrag = (event: PointerEvent) => {
    if (drag?.pointerId === event.pointerId) setDrag(undefined);
  };

  // Worked out anew in each render, so the highlight, marker and box follow the spot when the
  // surface scrolls or zooms and the owner renders again.
  const pending = draft && resolveSelection(draft.target, draft.selection);
  // Hover gives way to a drag or a draft, so that only one spot at a time looks about to be
  // marked.
  const isShowingHover = isAnnotating && !drag && !draft && !suppressTransientSelection;
  return (
    <div ref={ref} className="pointer-events-none absolute inset-0">
      {isAnnotating && (
        <CaptureLayer
          className={cn(!draft && "cursor-crosshair")}
          onWheel={onWheel}
          onPointerDown={handleDown}
          onPointerMove={handleMove}
          onPointerUp={handleUp}
          onPointerCancel={dropDrag}
          onLostPointerCapture={dropDrag}
          onPointerLeave={() => !drag && onHoverPoint?.(undefined)}
        />
      )}
      {annotations.map((annotation) => {
        // The annotation being rewritten is drawn below as the draft, with its own label; here it
        // would appear twice. For a new draft there is no edited id, and nothing is skipped.
        if (annotation.id === draft?.edited?.id) return null;
        const { id, label, body, selection, onUpdateBody } = annotation;
        // Passed to the marker only where onUpdateBody exists. A drag held by another pointer is
        // dropped, so that its release can't start a second draft over this one.
        const edit = () => {
          setDrag(undefined);
          comment.edit(annotation);
        };
        return (
          <div key={id}>
            <AnnotationSelectionHighlight selection={selection} />
            <AnnotationMarker
              label={label}
              point={selectionAnchor(selection)}
              body={body}
              onClick={onUpdateBody && edit}
            />
          </div>
        );
      })}
      {isShowingHover && hoverSelection && <AnnotationSelectionHighlight selection={hoverSelection} />}
      {drag && !suppressTransientSelection && (
        <AnnotationRegionHighlight rect={rectBetween(drag.start, drag.current)} />
      )}
      {draft && pending && size && (
        <>
          {!suppressTransientSelection && <AnnotationSelectionHighlight selection={pending} />}
          <AnnotationMarker
            label={draft.edited?.label ?? nextAnnotationLabel}
            point={selectionAnchor(pending)}
          />
          <AnnotationCommentComposer
            key={draft.edited?.id ?? "new"}
            className="pointer-events-auto absolute z-10"
            style={commentBoxPlace(pending, size)}
            body={comment.body}
            placeholder="Describe a change, or ask a question"
            textareaAnalyticsId="file-annotation-body"
            submitAnalyticsId="submit-file-annotation"
            dictateAnalyticsId="dictate-file-annotation"
            finishDictationAnalyticsId="finish-file-annotation-dictation"
            isSubmitting={comment.isCapturing}
            onBodyChange={comment.setBody}
            onSubmit={comment.submit}
            onCancel={comment.close}
          />
        </>
      )}
    </div>
  );
}

/**
 * The pointer handlers are spread onto the div as they are. onWheel is kept apart because it needs
 * a native listener.
 */
interface CaptureLayerProps {
  readonly className?: string;
  readonly onWheel?: ((event: WheelEvent) => void) | undefined;
  readonly onPointerDown: (event: PointerEvent) => void;
  readonly onPointerMove: (event: PointerEvent) => void;
  readonly onPointerUp: (event: PointerEvent) => void;
  readonly onPointerCancel: (event: PointerEvent) => void;
  readonly onLostPointerCapture: (event: PointerEvent) => void;
  readonly onPointerLeave: (event: PointerEvent) => void;
}

/** Takes what the pointer does in place of the surface under it. */
function CaptureLayer({ className, onWheel, ...handlers }: CaptureLayerProps) {
  const layer = useRef<HTMLDivElement>(null);
  // The effect depends on this and not on onWheel itself, so a new function in each render doesn't
  // attach the listener again. handleWheel calls the latest one.
  const hasWheel = onWheel !== undefined;
  const handleWheel = useEffectEvent((event: WheelEvent) => onWheel?.(event));
  useEffect(() => {
    // Without a handler no listener is added, as a non-passive one makes the browser wait for it
    // before scrolling.
    if (!hasWheel) return undefined;
    const listener = (event: WheelEvent) => handleWheel(event);
    const element = layer.current;
    // The handler may keep the page from zooming, which React's own listener can't.
    element?.addEventListener("wheel", listener, { passive: false });
    // Removal needs the very same function and element, which is why both are kept in constants:
    // the ref may already be empty at cleanup.
    return () => element?.removeEventListener("wheel", listener);
  }, [hasWheel]);
  return (
    <div
      ref={layer}
      data-annotation-capture=""
      {...handlers}
      className={cn("pointer-events-auto absolute inset-0 touch-none select-none", className)}
    />
  );
}

/**
 * Measures the layer at each event, so scrolling in between does no harm. With the layer's left
 * edge at 50 and a width of 600, a clientX of 700 gives 650 and is clamped to 600. Call it within
 * the handler, because React clears currentTarget afterwards.
 */
function pointOnLayer({ currentTarget, clientX, clientY }: PointerEvent): Point {
  const { left, top, width, height } = currentTarget.getBoundingClientRect();
  return clampPoint({ x: clientX - left, y: clientY - top }, { width, height });
}
