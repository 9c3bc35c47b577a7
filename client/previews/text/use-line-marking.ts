import { type PointerEvent, useState } from "react";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { type LineRange, rangeBetween } from "./text-lines";

interface LineDrag {
  readonly pointerId: number;
  /** Where the press began. */
  readonly anchorLine: number;
  readonly currentLine: number;
}

const LINE = "[data-text-line-number]";
/** Comments and buttons on a line take their own presses. */
const OWN_PRESSES = "[data-text-line-annotation-card], button";

/** Marks lines by dragging over them. The handlers belong on an element around the lines. */
export function useLineMarking(isActive: boolean, onMark: (range: LineRange) => void) {
  const [drag, setDrag] = useState<LineDrag>();
  if (drag && !isActive) setDrag(undefined);

  const isDragging = ({ pointerId }: PointerEvent) => drag?.pointerId === pointerId;
  const drop = (event: PointerEvent) => {
    if (isDragging(event)) setDrag(undefined);
  };
  return {
    marked: drag && rangeBetween(drag.anchorLine, drag.currentLine),
    handlers: {
      onPointerDown(event: PointerEvent) {
        const line = isPressOnLine(event) ? lineAt(event) : undefined;
        if (!isActive || !line) return;
        event.preventDefault();
        event.currentTarget.setPointerCapture(event.pointerId);
        setDrag({ pointerId: event.pointerId, anchorLine: line, currentLine: line });
      },
      onPointerMove(event: PointerEvent) {
        const line = drag && isDragging(event) ? lineAt(event) : undefined;
        if (drag && line && line !== drag.currentLine) setDrag({ ...drag, currentLine: line });
      },
      onPointerUp(event: PointerEvent) {
        if (!drag || !isDragging(event)) return;
        setDrag(undefined);
        onMark(rangeBetween(drag.anchorLine, lineAt(event) ?? drag.currentLine));
      },
      onPointerCancel: drop,
      onLostPointerCapture: drop,
    },
  };
}

interface Press {
  readonly target: EventTarget | null;
  readonly button: number;
}

/** Whether a press marks a line, where lines can be marked. */
export function isPressOnLine({ target, button }: Press): boolean {
  if (button !== PRIMARY_BUTTON || !(target instanceof Element) || target.closest(OWN_PRESSES)) return false;
  return target.closest(LINE) !== null;
}

/** The line under the pointer, whichever element has captured it. */
function lineAt({ clientX, clientY }: PointerEvent): number | undefined {
  const row = document.elementFromPoint(clientX, clientY)?.closest<HTMLElement>(LINE);
  return row ? Number(row.dataset.textLineNumber) : undefined;
}
