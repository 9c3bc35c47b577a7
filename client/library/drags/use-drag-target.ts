import { type DragEvent, useEffect, useRef, useState } from "react";
import type { DragKind } from "./drag-data";

export interface DragHandlers {
  readonly onDragOver: (event: DragEvent) => void;
  readonly onDragEnter: (event: DragEvent) => void;
  readonly onDragLeave: (event: DragEvent) => void;
  readonly onDrop: (event: DragEvent) => void;
}

export interface DragTarget {
  readonly isDragOver: boolean;
  /** For the element that takes drops. */
  readonly dragHandlers: DragHandlers;
}

/**
 * Takes drops of one kind. Drags of any other pass through to what lies around the target. While it is closed, nobody
 * takes those of its kind.
 */
export function useDragTarget<Payload>(
  kind: DragKind<Payload>,
  onDropped: (payload: Payload) => void,
  { isClosed = false } = {},
): DragTarget {
  const [isDragOver, setIsDragOver] = useState(false);
  // The pointer enters the target's own children before it leaves the target.
  const entered = useRef(0);
  const count = (entries: number) => {
    entered.current = Math.max(entries, 0);
    setIsDragOver(entered.current > 0);
  };
  // A drag that is called off over the target doesn't always leave it first.
  useEffect(() => {
    if (!isDragOver) return;
    const endDrag = () => {
      entered.current = 0;
      setIsDragOver(false);
    };
    window.addEventListener("dragend", endDrag);
    return () => window.removeEventListener("dragend", endDrag);
  }, [isDragOver]);
  const forOurs = (handle: (event: DragEvent) => void) => (event: DragEvent) => {
    if (!kind.isIn(event)) return;
    event.stopPropagation();
    if (isClosed) return;
    event.preventDefault();
    handle(event);
  };
  return {
    isDragOver,
    dragHandlers: {
      onDragOver: forOurs((event) => {
        event.dataTransfer.dropEffect = "move";
      }),
      onDragEnter: forOurs(() => count(entered.current + 1)),
      onDragLeave: forOurs(() => count(entered.current - 1)),
      onDrop: forOurs((event) => {
        count(0);
        const payload = kind.read(event);
        if (payload) onDropped(payload);
      }),
    },
  };
}

/** One element that takes drops of several kinds. */
export function joinDragTargets(...targets: readonly DragTarget[]): DragTarget {
  const callAll = (name: keyof DragHandlers) => (event: DragEvent) => {
    for (const { dragHandlers } of targets) dragHandlers[name](event);
  };
  return {
    isDragOver: targets.some((target) => target.isDragOver),
    dragHandlers: {
      onDragOver: callAll("onDragOver"),
      onDragEnter: callAll("onDragEnter"),
      onDragLeave: callAll("onDragLeave"),
      onDrop: callAll("onDrop"),
    },
  };
}
