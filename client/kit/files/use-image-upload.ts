import { type ChangeEvent, useRef, useState } from "react";
import { uploadServiceFileId } from "@/client/core/api/upload";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { MAX_FILE_SIZE_BYTES } from "@/shared/files/size-limit";
import { acceptedImageTypes, imageRefusal, NOT_A_PICTURE } from "./image-rules";
import { useDropTarget } from "./use-drop-target";

interface ImageUploadOptions {
  /** Address of a picture that was chosen here and is shown in place of the stored one. */
  previewUrl: string | null | undefined;
  setPreviewUrl: (url: string | null | undefined) => void;
  /** The picture is stored when this has settled. */
  onUpload: (fileId: string, previewUrl: string) => unknown;
  onRemove?: (() => unknown) | undefined;
  disabled?: boolean;
  /** How the size limit is written in a refusal. */
  megabytes: "MB" | " MB";
}

/** Takes one picture by the system's file chooser or by a drop, shows it at once and stores it. One at a time. */
export function useImageUpload({
  previewUrl,
  setPreviewUrl,
  onUpload,
  onRemove,
  disabled = false,
  megabytes,
}: ImageUploadOptions) {
  const input = useRef<HTMLInputElement>(null);
  const [work, setWork] = useState<"uploading" | "removing">();
  const limitBytes = useFeaturesConfig().config.max_file_size || MAX_FILE_SIZE_BYTES;
  const isBlocked = disabled || work !== undefined;

  const upload = async (file: File) => {
    const refusal = imageRefusal(file, limitBytes, megabytes);
    if (refusal) {
      showErrorToast(refusal);
      return;
    }
    const url = URL.createObjectURL(file);
    setWork("uploading");
    if (!(await isPicture(url))) {
      showErrorToast(NOT_A_PICTURE);
      releasePreview(url);
      setWork(undefined);
      return;
    }
    setPreviewUrl(url);
    try {
      await onUpload(await uploadServiceFileId(file), url);
      releasePreview(previewUrl);
    } catch (error) {
      showErrorToast(error);
      releasePreview(url);
      // Of a picture that was stored from here before, the preview may be all that the caller shows.
      setPreviewUrl(previewUrl);
    }
    setWork(undefined);
  };

  /** Answers whether the picture is gone. */
  const remove = async (): Promise<boolean> => {
    setWork("removing");
    let isGone = true;
    try {
      await onRemove?.();
      releasePreview(previewUrl);
      if (previewUrl) setPreviewUrl(undefined);
    } catch (error) {
      showErrorToast(error);
      isGone = false;
    }
    setWork(undefined);
    return isGone;
  };

  const choose = ({ target }: ChangeEvent<HTMLInputElement>) => {
    const file = target.files?.[0];
    // A drop may have been faster than the open file chooser.
    if (file && !isBlocked) void upload(file);
    // The same file can be chosen again.
    target.value = "";
  };

  return {
    isUploading: work === "uploading",
    isRemoving: work === "removing",
    isBlocked,
    ...useDropTarget(isBlocked, upload),
    remove,
    openFileChooser: () => input.current?.click(),
    inputProps: {
      ref: input,
      type: "file",
      accept: acceptedImageTypes.join(","),
      disabled: isBlocked,
      className: "hidden",
      onChange: choose,
    },
  };
}

/** A damaged file, or one of another kind under a picture's name, would leave an empty place for everybody. */
function isPicture(url: string): Promise<boolean> {
  return new Promise((resolve) => {
    const image = new Image();
    image.onload = () => resolve(true);
    image.onerror = () => resolve(false);
    image.src = url;
  });
}

function releasePreview(url: string | null | undefined): void {
  if (url) URL.revokeObjectURL(url);
}
