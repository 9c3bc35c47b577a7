import "./library-dock.css";
import { type KeyboardEvent, type RefObject, useState } from "react";
import { CanvasLibrary, type CanvasLibraryProps } from "./canvas-library";

interface LibraryDockProps extends CanvasLibraryProps {
  readonly id: string;
  readonly open: boolean;
  readonly onClose: () => void;
  /** The button that opens the dock. */
  readonly triggerRef: RefObject<HTMLElement | null>;
}

/** The library beside the text of a canvas. Floats over the area that it stands in. */
export function LibraryDock({ id, open, onClose, triggerRef, ...library }: LibraryDockProps) {
  const [wasOpen, setWasOpen] = useState(open);
  const [wasClosed, setWasClosed] = useState(!open);
  if (open && !wasOpen) setWasOpen(true);
  if (!open && !wasClosed) setWasClosed(true);
  if (!wasOpen) return null;

  const closeOnEscape = (event: KeyboardEvent) => {
    // Menus of the dock stand elsewhere on the page, and have keys of their own.
    const isInside = event.currentTarget.contains(event.target as Node);
    if (event.key !== "Escape" || !isInside) return;
    event.stopPropagation();
    onClose();
    triggerRef.current?.focus();
  };
  return (
    <aside
      id={id}
      aria-label="Library"
      hidden={!open}
      data-enters={wasClosed || undefined}
      onKeyDown={closeOnEscape}
      className="library-dock absolute top-3 right-4 z-20 flex max-h-[calc(100%-1.5rem)] w-75 flex-col rounded-lg bg-popover shadow-popover"
    >
      <CanvasLibrary {...library} compact showAllCompactItems transparent />
    </aside>
  );
}
