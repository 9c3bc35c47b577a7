import { useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { FileRecordPreviewProps } from "../files/preview-props";
import { useFileAddress } from "../files/use-file-address";
import { PreviewErrorState, PreviewLoadingState, PreviewSurface } from "../header/preview-states";

/** A film, to be played in place. It stops when its place goes out of sight. */
export function VideoPreview({ file, label }: FileRecordPreviewProps) {
  const { data: address, isError, isFetching, refetch } = useFileAddress(file);
  const [hasFailed, setHasFailed] = useState(false);
  if (hasFailed || isError) {
    const retry = async () => {
      await refetch();
      setHasFailed(false);
    };
    return <PreviewErrorState onRetry={() => void retry()} isRetrying={isFetching} />;
  }
  if (!address) return <PreviewLoadingState />;
  return (
    <PreviewSurface className="flex items-center justify-center p-4.5">
      {/* biome-ignore lint/a11y/useMediaCaption: stored films come without captions. */}
      <video
        ref={stopUnseen}
        controls
        controlsList="nodownload"
        preload="metadata"
        src={address}
        aria-label={label}
        onPlay={({ currentTarget }) => stopOthers(currentTarget)}
        onError={() => setHasFailed(true)}
        className="max-h-full max-w-full rounded-md"
      />
    </PreviewSurface>
  );
}

/** A film under a dialog can't be reached while another one sounds in that. */
function stopOthers(film: HTMLVideoElement): void {
  for (const other of document.querySelectorAll("video")) {
    if (other !== film && !other.muted) other.pause();
  }
}

/**
 * Behind another tab, in a closed panel or in a closed window nobody would find what they hear. A picture in picture has
 * controls of its own.
 */
function stopUnseen(film: HTMLVideoElement | null): (() => void) | undefined {
  if (!film) return;
  const stop = () => {
    if (document.pictureInPictureElement !== film) film.pause();
  };
  const stopIfUnseen = () => {
    if (!film.checkVisibility()) stop();
  };
  const observer = new IntersectionObserver(stopIfUnseen);
  observer.observe(film);
  film.addEventListener("leavepictureinpicture", stopIfUnseen);
  const stopListening = appBridge.on("main-window:closed", stop);
  // A page that waits behind another one keeps the film, and only lets go of it here.
  return () => {
    observer.disconnect();
    stopListening();
    stop();
  };
}
