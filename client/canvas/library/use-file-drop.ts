import { type DragEvent, useState } from "react";

/** Lets an element take dropped files. Drags of anything else, such as text, pass it by. */
export function useFileDrop(canDrop: boolean, onDrop: (files: File[]) => void) {
  const [isDraggingFiles, setIsDraggingFiles] = useState(false);
  return {
    isDraggingFiles: isDraggingFiles && canDrop,
    dropHandlers: {
      onDragEnter: (event: DragEvent) => {
        if (takesFiles(event) && canDrop) setIsDraggingFiles(true);
      },
      onDragOver: (event: DragEvent) => {
        if (takesFiles(event)) event.dataTransfer.dropEffect = canDrop ? "copy" : "none";
      },
      onDragLeave: (event: DragEvent) => {
        const isStillInside = event.currentTarget.contains(event.relatedTarget as Node | null);
        if (!isStillInside) setIsDraggingFiles(false);
      },
      onDrop: (event: DragEvent) => {
        if (!takesFiles(event)) return;
        setIsDraggingFiles(false);
        const files = [...event.dataTransfer.files];
        if (canDrop && files.length > 0) onDrop(files);
      },
    },
  };
}

/** The browser would open the file in place of the page, and what lies around would take it, too. */
function takesFiles(event: DragEvent): boolean {
  if (!event.dataTransfer.types.includes("Files")) return false;
  event.preventDefault();
  event.stopPropagation();
  return true;
}
