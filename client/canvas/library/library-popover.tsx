/*
 * Opens the compact library in a popover and closes it again once an item is selected. Open state
 * lives here, and both the popover's own changes and a selection write to it. Other library
 * properties pass through untouched, so adding files and creating artifacts work as they do
 * elsewhere.
 */
import { useRef, useState } from "react";
import type { PanelTabId } from "@/client/canvas/tabs/panel-item";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { CanvasLibrary, type CanvasLibraryProps } from "./canvas-library";

/** The library under its button, where there is no room for it beside the text. */
export function LibraryPopover({ onSelect, ...library }: CanvasLibraryProps) {
  const [isOpen, setIsOpen] = useState(false);
  const popup = useRef<HTMLDivElement>(null);
  // Replaces the caller's `onSelect` for the library inside. An item with an external address
  // opens as a link and doesn't come through here, so it leaves the popover open.
  const select = (id: PanelTabId) => {
    setIsOpen(false);
    onSelect(id);
  };
  // Opened by keyboard, the popover picks its own first focus. Otherwise the popup element itself
  // takes it, so no control inside starts out focused. The tooltip is disabled while open so that
  // it doesn't cover the popup.
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <Tooltip content="Library" disabled={isOpen}>
        <PopoverTrigger
          aria-label="Library"
          variant="ghost"
          size="iconXs"
          analyticsId="open-canvas-library-popover"
          analyticsCategory="canvas-library"
        >
          <Icon name="IconFiles" className="text-icon-stroke" />
        </PopoverTrigger>
      </Tooltip>
      <PopoverContent
        ref={popup}
        aria-label="Library"
        side="bottom"
        align="end"
        sideOffset={18}
        alignOffset={-12}
        initialFocus={(openedBy) => (openedBy === "keyboard" ? true : popup.current)}
        className="flex max-h-[min(36rem,var(--available-height))] w-75 flex-col p-0"
      >
        <CanvasLibrary {...library} onSelect={select} compact showAllCompactItems transparent />
      </PopoverContent>
    </Popover>
  );
}
