/*
 * Shows a finished SVG in a dialog where it can be zoomed by wheel or buttons and moved by pointer
 * or arrow keys. The dialog only passes its props on; zoom, pan and grip are state of the inner
 * component, and each input ends in a change of zoom or pan. Both meet in one CSS transform on the
 * element that holds the picture, so the SVG itself stays untouched.
 */
import { type KeyboardEvent, type PointerEvent, type RefObject, useEffect, useRef, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { Dialog, DialogContent, DialogTitle } from "@/client/kit/overlays/dialog";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { type Point, ZOOM_IN, ZOOM_OUT, zoomBy, zoomByWheel } from "./pan-zoom";

interface DiagramProps {
  /** A picture that was made safe to insert. */
  readonly svg: string;
  /** Stands before the ids of the zoom buttons, such as "mermaid". */
  readonly analyticsPrefix: string;
  /**
   * Goes unchanged to each of the zoom buttons.
   */
  readonly analyticsCategory: string;
}

export interface DiagramDialogProps extends DiagramProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** A diagram in a window of its own, to be zoomed and dragged. */
export function DiagramDialog({ open, onOpenChange, ...diagram }: DiagramDialogProps) {
  const areaRef = useRef<HTMLDivElement>(null);
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        className="max-h-[90vh] w-[90vw] max-w-[90vw]"
        innerClassName="gap-0 overflow-hidden p-0"
      >
        <DialogTitle className="sr-only">Diagram fullscreen view</DialogTitle>
        <MovableDiagram areaRef={areaRef} {...diagram} />
      </DialogContent>
    </Dialog>
  );
}

/**
 * An offset from the place that the layout gives the picture, and not a point on the screen.
 */
const CENTRE: Point = { x: 0, y: 0 };
/**
 * Screen pixels at any zoom, because the transform translates outside of its scale.
 */
const KEY_STEP_PX = 48;

/** Which way the view moves over the picture. */
const ARROWS: Readonly<Record<string, Point>> = {
  ArrowLeft: { x: 1, y: 0 },
  ArrowRight: { x: -1, y: 0 },
  ArrowUp: { x: 0, y: 1 },
  ArrowDown: { x: 0, y: -1 },
};

interface MovableDiagramProps extends DiagramProps {
  readonly areaRef: RefObject<HTMLDivElement | null>;
}

function MovableDiagram({ areaRef, svg, analyticsPrefix, analyticsCategory }: MovableDiagramProps) {
  // A factor, where 1 is the picture's laid-out size. Wheel and buttons change it through zoomBy,
  // which keeps it between 0.25 and 5.
  const [zoom, setZoom] = useState(1);
  // In screen pixels and without limits, so a picture that was dragged far away comes back with
  // "Reset view".
  const [pan, setPan] = useState(CENTRE);
  /** Where the pointer took hold of the picture, measured from its place. */
  const [grip, setGrip] = useState<Point>();

  useEffect(() => {
    // Kept in a constant so that the cleanup takes the listener off the same element, even if the
    // ref has been emptied by then.
    const area = areaRef.current;
    const turn = (event: WheelEvent) => {
      event.preventDefault();
      // The listener outlives many renders, so it must work from the current zoom; one read from
      // the closure would stay at the first render's value.
      setZoom((current) => zoomByWheel(current, event.deltaY));
    };
    // The view library listens to wheels without the right to keep the page from scrolling.
    area?.addEventListener("wheel", turn, { passive: false });
    return () => area?.removeEventListener("wheel", turn);
  }, [areaRef]);

  // With the pan at 30 and the pointer at 200 the grip is 170; once the pointer is at 250, the pan
  // becomes 80. The picture therefore starts from where it is and doesn't jump to the pointer.
  const take = ({ clientX, clientY }: PointerEvent) => setGrip({ x: clientX - pan.x, y: clientY - pan.y });
  const move = ({ clientX, clientY }: PointerEvent) => {
    // Without a grip the pointer is only passing over, and the picture stays.
    if (grip) setPan({ x: clientX - grip.x, y: clientY - grip.y });
  };
  // Also called when the pointer leaves the area: it isn't captured, so letting go outside would
  // go unheard and the picture would stick to the pointer on its return.
  const release = () => setGrip(undefined);
  const moveByKey = ({ key }: KeyboardEvent) => {
    const way = ARROWS[key];
    // Other keys have no entry and do nothing. ArrowRight moves the picture 48 pixels to the left,
    // which shows more of its right side.
    if (way) setPan({ x: pan.x + way.x * KEY_STEP_PX, y: pan.y + way.y * KEY_STEP_PX });
  };

  // The ids serve as React keys and end the analytics ids, as in "mermaid-zoom-in". One step in
  // and one out cancel each other, since 1.25 × 0.8 is 1, unless a limit cuts one short.
  const buttons: readonly [id: string, label: string, icon: IconName, press: () => void][] = [
    ["zoom-in", "Zoom in", "IconPlusSmall", () => setZoom(zoomBy(zoom, ZOOM_IN))],
    ["zoom-out", "Zoom out", "IconMinusSmall", () => setZoom(zoomBy(zoom, ZOOM_OUT))],
    [
      "zoom-reset",
      "Reset view",
      "IconArrowsRepeatCircle",
      () => {
        setZoom(1);
        setPan(CENTRE);
      },
    ],
  ];

  // The buttons stand beside the area and not inside it, so pressing one neither takes hold of the
  // picture nor moves it by key.
  return (
    <>
      <div
        ref={areaRef}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys move the picture.
        tabIndex={0}
        role="application"
        aria-label="Diagram"
        className={cn(
          "flex min-h-[60vh] touch-none select-none items-center justify-center overflow-hidden p-8 -outline-offset-2",
          grip ? "cursor-grabbing" : "cursor-grab",
        )}
        onKeyDown={moveByKey}
        onPointerDown={take}
        onPointerMove={move}
        onPointerUp={release}
        onPointerCancel={release}
        onPointerLeave={release}
      >
        <div
          className="flex w-full justify-center [&_svg]:max-h-[calc(90vh-4rem)]"
          style={{ transform: `translate(${pan.x}px, ${pan.y}px) scale(${zoom})` }}
          // biome-ignore lint/security/noDangerouslySetInnerHtml: pictures are made safe where they are drawn.
          dangerouslySetInnerHTML={{ __html: svg }}
        />
      </div>
      <div className="absolute top-3 right-12 flex gap-0.5 rounded-md bg-popover p-0.5 shadow-raised">
        {buttons.map(([id, label, icon, press]) => (
          <Tooltip key={id} content={label}>
            <Button
              variant="ghost"
              size="iconXs"
              aria-label={label}
              analyticsId={`${analyticsPrefix}-${id}`}
              analyticsCategory={analyticsCategory}
              onClick={press}
            >
              <Icon name={icon} />
            </Button>
          </Tooltip>
        ))}
      </div>
    </>
  );
}
