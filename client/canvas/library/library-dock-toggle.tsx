import type { Ref } from "react";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { CanvasLibraryProps } from "./canvas-library";
import { LibraryPopover } from "./library-popover";

interface LibraryDockToggleProps extends CanvasLibraryProps {
  /** The id of the dock's element. */
  readonly dockId: string;
  /** Whether there is room for the library beside the text. */
  readonly dockable: boolean;
  readonly docked: boolean;
  readonly onDockedChange: (docked: boolean) => void;
  /** The dock gives the focus back to this button. */
  readonly triggerRef?: Ref<HTMLElement>;
}

/** Shows the library beside the text and hides it, or opens it as a popover. */
export function LibraryDockToggle({
  dockId,
  dockable,
  docked,
  onDockedChange,
  triggerRef,
  ...library
}: LibraryDockToggleProps) {
  if (!dockable) return <LibraryPopover {...library} />;
  return (
    <IconButton
      label="Library"
      ref={triggerRef}
      size="iconXs"
      aria-expanded={docked}
      aria-controls={docked ? dockId : undefined}
      analyticsId={docked ? "close-canvas-library-dock" : "open-canvas-library-dock"}
      analyticsCategory="canvas-library"
      onClick={() => onDockedChange(!docked)}
      className={cn(docked && "bg-accent")}
    >
      <Icon name="IconFiles" className="text-icon-stroke" />
    </IconButton>
  );
}
