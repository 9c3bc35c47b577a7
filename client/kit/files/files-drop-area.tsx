import { type ReactNode, useEffect, useRef } from "react";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

export interface FilesDropAreaProps {
  children: ReactNode;
  isDraggingFile: boolean;
  setIsDraggingFile: (isDragging: boolean) => void;
  /** Every dropped file, in order; which of them are welcome is the caller's question. */
  onFileUpload: (files: File[]) => unknown;
  label?: string | undefined;
  className?: string | undefined;
}

/** A region of the page that takes files from anywhere in it, and says so while they are dragged over it. */
export function FilesDropArea({
  children,
  isDraggingFile,
  setIsDraggingFile,
  onFileUpload,
  label = "Drop files to add",
  className,
}: FilesDropAreaProps) {
  const area = useRef<HTMLDivElement>(null);

  // Drags end in many ways, and the area hears of few: outside it, in another window, by Escape.
  useEffect(() => {
    if (!isDraggingFile) return undefined;
    let frame = 0;
    const stop = () => setIsDraggingFile(false);
    const stopOutside = (event: DragEvent) => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(() => {
        if (!isOver(area.current, event)) stop();
      });
    };
    addEventListener("dragover", stopOutside, true);
    addEventListener("drop", stop, true);
    addEventListener("dragend", stop, true);
    addEventListener("blur", stop);
    return () => {
      cancelAnimationFrame(frame);
      removeEventListener("dragover", stopOutside, true);
      removeEventListener("drop", stop, true);
      removeEventListener("dragend", stop, true);
      removeEventListener("blur", stop);
    };
  }, [isDraggingFile, setIsDraggingFile]);

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a place to drop on; the region has buttons that do the same.
    <div
      ref={area}
      data-slot="files-drop-area"
      onDragOver={(event) => {
        event.preventDefault();
        setIsDraggingFile(true);
      }}
      onDragLeave={(event) => {
        if (!isOver(area.current, event)) setIsDraggingFile(false);
      }}
      onDrop={(event) => {
        event.preventDefault();
        setIsDraggingFile(false);
        const files = [...event.dataTransfer.files];
        if (files.length > 0) onFileUpload(files);
      }}
      className={cn("relative", className)}
    >
      {children}
      <div
        aria-hidden={!isDraggingFile}
        className={cn(
          "absolute inset-0 z-50 flex flex-col items-center justify-center gap-3 rounded-[inherit] bg-background/80 text-foreground backdrop-blur-sm",
          "transition-[opacity,scale,visibility] duration-500 ease-out",
          !isDraggingFile && "pointer-events-none invisible scale-90 opacity-0",
        )}
      >
        <Icon
          name="IconCloudUpload"
          size={48}
          className={cn("text-primary", isDraggingFile && "animate-bounce")}
        />
        <p className="font-semibold text-lg">{label}</p>
      </div>
    </div>
  );
}

interface Point {
  clientX: number;
  clientY: number;
}

function isOver(element: HTMLElement | null, { clientX, clientY }: Point): boolean {
  if (!element) return false;
  const { left, right, top, bottom } = element.getBoundingClientRect();
  return clientX > left && clientX < right && clientY > top && clientY < bottom;
}
