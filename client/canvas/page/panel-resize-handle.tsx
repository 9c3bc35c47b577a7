import {
  type KeyboardEvent,
  type MouseEvent,
  type RefObject,
  useEffect,
  useEffectEvent,
  useState,
} from "react";
import { createPortal } from "react-dom";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { followDrag } from "@/client/kit/panels/follow-drag";
import { ResizeHandle } from "@/client/kit/panels/resize-handle";
import { widthByKey } from "@/client/kit/panels/width-by-key";
import { panelWidthLimits, resolvePanelDrag } from "./panel-width";

interface PanelResizeHandleProps {
  readonly panel: RefObject<HTMLElement | null>;
  readonly width: number;
  readonly layoutWidth: number;
  readonly onClose: () => void;
  readonly onResizeStart?: (() => void) | undefined;
  readonly onResizeEnd?: (() => void) | undefined;
  readonly onWidthPreferenceChange: (width: number) => void;
}

/** The edge between chat and panel. It stands only where both are: leaving that layout ends a drag. */
export function PanelResizeHandle({
  panel,
  width,
  layoutWidth,
  onClose,
  onResizeStart,
  onResizeEnd,
  onWidthPreferenceChange,
}: PanelResizeHandleProps) {
  const [isDragging, setIsDragging] = useState(false);
  const start = useEffectEvent(() => {
    onResizeStart?.();
    return width;
  });
  const end = useEffectEvent(() => onResizeEnd?.());
  /** Answers whether the drag goes on. A panel that is dragged away comes back as wide as it was. */
  const dragTo = useEffectEvent((pointerX: number, firstWidth: number) => {
    const { right = 0 } = panel.current?.getBoundingClientRect() ?? {};
    const drag = resolvePanelDrag(right - pointerX, layoutWidth);
    onWidthPreferenceChange(drag.close ? firstWidth : drag.widthPreference);
    if (drag.close) onClose();
    return !drag.close;
  });

  useEffect(() => {
    if (!isDragging) return undefined;
    // Further events can come before the end of the drag is drawn.
    let isRunning = true;
    const stop = () => {
      isRunning = false;
      setIsDragging(false);
    };
    const firstWidth = start();
    const release = followDrag({
      onMove: ({ clientX }) => {
        if (isRunning && !dragTo(clientX, firstWidth)) stop();
      },
      onEnd: stop,
    });
    return () => {
      release();
      end();
    };
  }, [isDragging]);

  const startDrag = (event: MouseEvent) => {
    event.preventDefault();
    if (event.button === PRIMARY_BUTTON && panel.current && isAtRest(panel.current)) setIsDragging(true);
  };
  const handleKeyDown = (event: KeyboardEvent) => {
    const wanted = widthByKey(event, { width, ...panelWidthLimits(layoutWidth), direction: -1 });
    if (wanted === undefined) return;
    event.preventDefault();
    const drag = resolvePanelDrag(wanted, layoutWidth);
    if (!drag.close) onWidthPreferenceChange(drag.widthPreference);
  };
  const { smallest, largest } = panelWidthLimits(layoutWidth);
  return (
    <>
      <ResizeHandle
        aria-label="Resize Canvas panel"
        side="left"
        variant="gradient"
        isDragging={isDragging}
        isHidden={false}
        width={width}
        smallestWidth={smallest}
        largestWidth={largest}
        onPointerDown={startDrag}
        onKeyDown={handleKeyDown}
      />
      {isDragging &&
        // Frames on the page would take the pointer's events.
        createPortal(<div className="fixed inset-0 z-9999 cursor-col-resize select-none" />, document.body)}
    </>
  );
}

/** A panel that still opens has no edge to be dragged from. */
function isAtRest(panel: HTMLElement): boolean {
  return panel.getAnimations().length === 0;
}
