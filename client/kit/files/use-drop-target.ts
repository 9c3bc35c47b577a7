import { type DragEvent, useState } from "react";

/** Lets an element take a dropped file, the first of several. What it hears of a drag stays with it. */
export function useDropTarget(isBlocked: boolean, onDrop: (file: File) => void) {
  const [isDraggedOver, setIsDraggedOver] = useState(false);
  return {
    isDraggedOver,
    dropHandlers: {
      onDragEnter: (event: DragEvent) => {
        keepEvent(event);
        if (!isBlocked) setIsDraggedOver(true);
      },
      onDragLeave: (event: DragEvent) => {
        keepEvent(event);
        const isStillInside = event.currentTarget.contains(event.relatedTarget as Node | null);
        if (!isStillInside) setIsDraggedOver(false);
      },
      onDragOver: keepEvent,
      onDrop: (event: DragEvent) => {
        keepEvent(event);
        setIsDraggedOver(false);
        const file = event.dataTransfer.files[0];
        if (file && !isBlocked) onDrop(file);
      },
    },
  };
}

/** Without it the browser would open the file in place of the page. */
function keepEvent(event: DragEvent): void {
  event.preventDefault();
  event.stopPropagation();
}
