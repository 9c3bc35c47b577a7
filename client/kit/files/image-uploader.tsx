/*
 * Shows one picture as a small button that opens the file chooser, or an upload button while there
 * is none. The upload hook does the work behind it: it checks the file, sets the preview held
 * here, awaits the caller and puts the preview back on failure. Choosing and dropping lead to the
 * same upload, and while one upload or removal runs, every control is blocked. The caller keeps
 * the stored address and hears of changes through onUpload and onRemove.
 */
import { useRef, useState } from "react";
import { focusAfterWait } from "@/client/core/ui/focus-after-wait";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Input } from "@/client/kit/forms/input";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { EditablePicture } from "./editable-picture";
import { useImageUpload } from "./use-image-upload";

export interface ImageUploaderProps {
  /**
   * The stored picture, seen only while no preview covers it.
   */
  imageUrl?: string | null | undefined;
  /**
   * Its result is awaited, so the controls stay blocked until a returned promise settles. If it
   * rejects, the error is shown and the former preview comes back.
   */
  onUpload: (fileId: string, previewUrl: string) => unknown;
  /** Without it there is no button that removes. */
  onRemove?: (() => unknown) | undefined;
  analyticsCategory: string;
  analyticsIdPrefix: string;
  altText: string;
  shape?: "circle" | "square" | undefined;
  className?: string | undefined;
  /**
   * Also takes the buttons out of the focus order, whereas during an upload or a removal they stay
   * focusable.
   */
  disabled?: boolean | undefined;
  showRequirements?: boolean | undefined;
  /** Draws a box that takes dropped pictures. */
  dropzone?: boolean | undefined;
}

/** One picture in little space: a button to upload it, then its thumbnail, which replaces it. */
export function ImageUploader({
  imageUrl,
  onUpload,
  onRemove,
  analyticsCategory,
  analyticsIdPrefix,
  altText,
  shape = "square",
  className,
  disabled = false,
  showRequirements = false,
  dropzone = false,
}: ImageUploaderProps) {
  // It stays set after a successful upload, so a new imageUrl from the caller remains hidden
  // behind it until a removal clears it.
  const [previewUrl, setPreviewUrl] = useState<string | null>();
  // Where the focus goes after a removal, since the button that was pressed vanishes together with
  // the picture.
  const mainButton = useRef<HTMLElement>(null);
  // The hook gets the preview and its setter rather than keeping its own, so what it sets or
  // restores is what is drawn here.
  const image = useImageUpload({
    ...{ previewUrl, setPreviewUrl, onUpload, onRemove, disabled },
    megabytes: " MB",
  });
  const { isUploading, isRemoving, isBlocked, isDraggedOver } = image;
  const picture = previewUrl || imageUrl;
  // Makes the name fit inside a sentence: "Bot avatar" gives "Remove bot avatar" as the button's
  // label.
  const noun = altText.toLowerCase();

  // The drop handlers are attached only with dropzone. They stop the events they hear, so without
  // it a drag has to pass on untouched to a larger region that takes files.
  return (
    <div
      data-slot="image-uploader"
      {...(dropzone && image.dropHandlers)}
      className={cn(
        "group/uploader flex items-center gap-2",
        // The picture ends where the controls of the rows around it do, whether or not it can be removed.
        !dropzone && "flex-row-reverse",
        dropzone &&
          "size-full flex-col justify-center rounded-lg border border-border-strong border-dashed p-4 transition-colors",
        dropzone && isDraggedOver && "border-primary bg-primary/5",
        className,
      )}
    >
      <Input
        {...image.inputProps}
        analyticsId={`${analyticsIdPrefix}-file-input`}
        analyticsCategory={analyticsCategory}
      />
      {/* One button in both forms, so that it keeps the focus when the first picture appears. */}
      <Tooltip content="Replace current image" hidden={!picture}>
        <Button
          ref={mainButton}
          type="button"
          variant={picture ? "ghost" : "outline"}
          size={picture ? "icon" : "sm"}
          analyticsId={`${picture ? "edit" : "upload"}-${analyticsIdPrefix}`}
          analyticsCategory={analyticsCategory}
          aria-label={picture ? `Change ${noun}` : undefined}
          disabled={isBlocked}
          focusableWhenDisabled={!disabled}
          onClick={image.openFileChooser}
          className={cn(
            picture && ["group/thumbnail relative overflow-hidden", shape === "circle" && "rounded-full"],
          )}
        >
          {picture ? (
            <EditablePicture
              src={picture}
              alt={altText}
              isBusy={isUploading || isRemoving}
              pencilClassName={cn(
                !disabled && "group-hover/thumbnail:opacity-100 group-focus-visible/thumbnail:opacity-100",
              )}
            />
          ) : (
            <>
              <Icon name="IconCloudUpload" />
              Upload
            </>
          )}
        </Button>
      </Tooltip>
      {picture && onRemove && (
        <span
          className={cn(
            "transition-opacity",
            !dropzone && !isRemoving && "opacity-0 pointer-coarse:opacity-100",
            "group-focus-within/uploader:opacity-100 group-hover/uploader:opacity-100",
          )}
        >
          <Tooltip content="Remove current image">
            <Button
              type="button"
              variant="ghost"
              size={isRemoving ? "sm" : "iconSm"}
              analyticsId={`remove-${analyticsIdPrefix}`}
              analyticsCategory={analyticsCategory}
              aria-label={`Remove ${noun}`}
              disabled={isBlocked}
              focusableWhenDisabled={!disabled}
              onClick={async ({ currentTarget }) => {
                // A failed removal answers false, and the focus stays where it is, as the button
                // is still there. The button is taken from the event up front because React resets
                // currentTarget once the handler has returned to it, which happens at the first
                // await.
                if (await image.remove()) focusAfterWait(mainButton.current, currentTarget);
              }}
              className="text-icon-stroke"
            >
              <Icon
                name={isRemoving ? "IconLoader" : "IconTrashCan"}
                className={cn(isRemoving && "animate-spin")}
              />
              {isRemoving && "Removing..."}
            </Button>
          </Tooltip>
        </span>
      )}
      {showRequirements && (
        <p className="text-center text-secondary-foreground text-xs">
          {isDraggedOver ? "Drop image to upload" : "Upload a square image in jpg, png, or svg format"}
        </p>
      )}
    </div>
  );
}
