/*
 * Draws a form row in which one picture is chosen, replaced or removed, and leaves the work on
 * files to `useImageUpload`. The hook's handlers go on the whole row for dropping and its props on
 * a file input for choosing; the tile and the action button open the same chooser. The caller
 * keeps the preview and passes it in with its setter. Whether there is a picture, local or remote,
 * decides between the words for uploading and those for replacing.
 */
import { type ReactNode, useId, useRef } from "react";
import { focusAfterWait } from "@/client/core/ui/focus-after-wait";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { Icon } from "@/client/kit/icons/icon";
import { EditablePicture } from "./editable-picture";
import { useImageUpload } from "./use-image-upload";

export interface FileDropzoneProps {
  shape?: "circle" | "square" | undefined;
  /** Names the controls in the trail of clicks. */
  fieldName: string;
  label: ReactNode;
  /**
   * Gives way to "Drop image to upload" while something is dragged over the row.
   */
  description?: ReactNode;
  /** What the picture is: "logo", "profile photo". */
  noun: string;
  /**
   * Describes the picture itself. The tile is a button with a name of its own, made from `noun`,
   * such as "Replace logo".
   */
  altText: string;
  analyticsCategory: string;
  /**
   * The stored picture, shown while there is no local preview.
   */
  remoteUrl?: string | null | undefined;
  /** The picture just chosen, before the caller has the stored one. */
  localPreviewUrl: string | null | undefined;
  /**
   * Handed to the upload hook, so the preview can change without a click handler here setting it.
   */
  setLocalPreviewUrl: (url: string | null | undefined) => void;
  onUpload: (fileId: string) => unknown;
  onRemove: () => unknown;
  /**
   * Adds a button with words beside the tile. The tile does the same with or without it.
   */
  showActionButton?: boolean | undefined;
  className?: string | undefined;
}

/** A labelled row for one picture, which is chosen by a click on its tile or dropped on the row. */
export function FileDropzone({
  shape,
  fieldName,
  label,
  description,
  noun,
  altText,
  analyticsCategory,
  remoteUrl,
  localPreviewUrl,
  setLocalPreviewUrl,
  onUpload,
  onRemove,
  showActionButton = false,
  className,
}: FileDropzoneProps) {
  // Ties the label to this row's own input, so that several rows can stand in one form.
  const inputId = useId();
  // Takes the focus after a removal, as the tile stays when the remove button goes.
  const tile = useRef<HTMLElement>(null);
  const image = useImageUpload({
    previewUrl: localPreviewUrl,
    setPreviewUrl: setLocalPreviewUrl,
    onUpload: (fileId) => onUpload(fileId),
    onRemove,
    megabytes: "MB",
  });
  // `isUploading` chooses the spinners and hides the remove button, while `isBlocked` disables the
  // buttons.
  const { isUploading, isBlocked, isDraggedOver } = image;
  // The local preview goes first: a newly chosen picture covers the stored one until the caller
  // clears the preview. Clearing it brings back `remoteUrl`, so the row looks empty only when both
  // are unset.
  const picture = localPreviewUrl || remoteUrl;

  // `focusableWhenDisabled` keeps the focus on a button that gets disabled while it is in use.
  // Such a button carries `aria-disabled` instead of the native attribute, which is why the tile's
  // classes ask for that. The last group can be without buttons, for example during an upload with
  // no action button; `empty:hidden` then takes it out of the layout, gap included.
  return (
    <div
      data-slot="file-dropzone"
      {...image.dropHandlers}
      className={cn(
        "group/dropzone -m-2 flex flex-wrap items-center gap-4 rounded-xl p-2 transition-colors",
        isDraggedOver && "bg-primary/5",
        className,
      )}
    >
      <Input
        {...image.inputProps}
        id={inputId}
        analyticsId={`${fieldName}-file-input`}
        analyticsCategory={analyticsCategory}
      />
      <Button
        ref={tile}
        type="button"
        variant="base"
        size="fitContent"
        analyticsId={`${picture ? "edit" : "upload"}-${fieldName}-tile`}
        analyticsCategory={analyticsCategory}
        aria-label={`${picture ? "Replace" : "Upload"} ${noun}`}
        disabled={isBlocked}
        focusableWhenDisabled
        onClick={image.openFileChooser}
        className={cn(
          "relative size-16 overflow-hidden transition-[color,border-color,box-shadow,scale]",
          "aria-disabled:pointer-events-auto aria-disabled:cursor-not-allowed aria-disabled:opacity-70",
          shape === "circle" ? "rounded-full" : "rounded-lg",
          !picture &&
            "border border-input border-dashed text-icon-stroke group-hover/dropzone:border-primary group-hover/dropzone:text-primary",
          isDraggedOver && "scale-105 ring-3 ring-main-500/30",
          isDraggedOver && (picture ? "outline outline-primary" : "border-primary text-primary"),
        )}
      >
        {picture ? (
          <EditablePicture
            src={picture}
            alt={altText}
            isBusy={isUploading}
            pencilClassName="group-hover/dropzone:opacity-100 group-has-focus-visible/dropzone:opacity-100"
          />
        ) : (
          <Icon name="IconImageAvatarSparkle" size={20} />
        )}
      </Button>
      <div className="grid flex-1 basis-32 gap-0.5">
        <Label htmlFor={inputId}>{label}</Label>
        <p className="text-secondary-foreground text-sm">
          {isDraggedOver ? "Drop image to upload" : description}
        </p>
      </div>
      <div className="ms-auto flex items-center gap-2 empty:hidden">
        {picture && !isUploading && (
          <IconButton
            label={`Remove ${noun}`}
            type="button"
            size="iconSm"
            analyticsId={`remove-${fieldName}`}
            analyticsCategory={analyticsCategory}
            disabled={isBlocked}
            focusableWhenDisabled
            onClick={async ({ currentTarget }) => {
              // With no picture left this button leaves the page, and the focus would be lost with
              // it, so it is sent to the tile. It stays where it is when `remove` gives a falsy
              // result. `currentTarget` is read from the event before the wait because React
              // clears it once the handler has returned.
              if (await image.remove()) focusAfterWait(tile.current, currentTarget);
            }}
            className="text-icon-stroke"
          >
            <Icon name="IconTrashCan" />
          </IconButton>
        )}
        {showActionButton && (
          <Button
            type="button"
            variant="outline"
            size="sm"
            analyticsId={`${picture ? "replace" : "upload"}-${fieldName}`}
            analyticsCategory={analyticsCategory}
            disabled={isBlocked}
            focusableWhenDisabled
            onClick={image.openFileChooser}
          >
            {isUploading ? (
              <>
                <Icon name="IconLoader" className="animate-spin" />
                Uploading
              </>
            ) : (
              <>
                <Icon name={picture ? "IconPencil" : "IconCloudUpload"} />
                {picture ? "Edit" : "Upload"}
              </>
            )}
          </Button>
        )}
      </div>
    </div>
  );
}
