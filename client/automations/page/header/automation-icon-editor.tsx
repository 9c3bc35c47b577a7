/*
 * Shows an automation's icon as a tile, and turns the tile into the trigger of a picker for those
 * who may change it. A picked icon or emoji closes the popover at once and is saved behind it,
 * while an uploaded picture keeps it open until the save succeeds. Both go through the same change
 * function, which always gets the icon and the file together so that one replaces the other.
 */
import { type ReactNode, useState } from "react";
import type { Canvas } from "@/api/types";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { cn } from "@/client/kit/cn";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { ImageUploader } from "@/client/kit/files/image-uploader";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { IconEmojiPicker } from "@/client/kit/pickers/icon-emoji-picker";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { useChangeCanvasIcon } from "./use-change-canvas-icon";

const ANALYTICS_CATEGORY = "automation-topbar";
/**
 * Shared by the plain tile and the popover's trigger, so the icon keeps its size and place whether
 * or not it can be changed.
 */
const TILE = "flex size-10 shrink-0 items-center justify-center rounded-lg bg-elevation-2 text-foreground";

interface AutomationIconEditorProps {
  readonly canvas: Canvas;
  readonly className?: string;
  readonly readOnly?: boolean;
  /** Why it can't be changed. */
  readonly readOnlyMessage?: string | undefined;
}

/** What stands for an automation everywhere. */
export function AutomationIconEditor({
  canvas,
  className,
  readOnly = false,
  readOnlyMessage,
}: AutomationIconEditorProps) {
  const { icon } = getCanvasIcon(canvas, "lg");
  // Both must hold: the caller hasn't locked the icon, and the user may edit the canvas.
  if (!readOnly && canEditCanvas(canvas)) {
    return (
      <IconPopover canvas={canvas} className={className}>
        {icon}
      </IconPopover>
    );
  }
  // The reason is given only for a lock set by the caller. Without the edit right alone, the tile
  // stands there with no explanation.
  return (
    <DisabledReason reason={readOnly ? readOnlyMessage : null}>
      <span className={cn(TILE, className)}>{icon}</span>
    </DisabledReason>
  );
}

interface IconPopoverProps {
  readonly canvas: Canvas;
  readonly className: string | undefined;
  /** The icon as it is now. */
  readonly children: ReactNode;
}

function IconPopover({ canvas, className, children }: IconPopoverProps) {
  const [isOpen, setIsOpen] = useState(false);
  const change = useChangeCanvasIcon(canvas);
  // A missing icon becomes null, the value that clearing passes, so the two can be compared below.
  const { icon = null, icon_url } = canvas;
  const hasIcon = Boolean(icon || icon_url);

  const choose = (chosen: string | null) => {
    setIsOpen(false);
    // Picking the icon already in use sends nothing. With a picture showing, the choice goes
    // through even if it equals the stored icon, since the picture has to go.
    if (chosen === icon && !icon_url) return;
    const failure = chosen ? "Could not update automation icon" : "Could not remove automation icon";
    // The popover is closed by now, so a failure is told in a toast.
    change({ icon: chosen, icon_file_id: null }).catch((error) => showErrorToast(error, failure));
  };
  // The uploader tells of a failure, and stays for another try.
  const chooseImage = async (fileId: string) => {
    // A rejection leaves here before the popover is closed and reaches the uploader.
    await change({ icon: null, icon_file_id: fileId });
    setIsOpen(false);
  };
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        variant="ghost"
        size="icon"
        aria-label="Change automation icon"
        analyticsId="edit-automation-icon"
        analyticsCategory={ANALYTICS_CATEGORY}
        className={cn(TILE, className)}
      >
        {children}
      </PopoverTrigger>
      <PopoverContent align="start" className="w-auto p-0">
        <IconEmojiPicker
          value={icon}
          imageSelected={Boolean(icon_url)}
          onValueChange={choose}
          onValueClear={() => choose(null)}
          clearLabel="Clear icon"
          clearDisabled={!hasIcon}
          imageTabContent={
            <ImageUploader
              imageUrl={icon_url}
              onUpload={chooseImage}
              analyticsIdPrefix="agent-icon"
              analyticsCategory={ANALYTICS_CATEGORY}
              altText="Uploaded agent icon"
              showRequirements
              dropzone
              className="h-40"
            />
          }
        />
      </PopoverContent>
    </Popover>
  );
}
