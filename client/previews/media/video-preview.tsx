import { useState } from "react";
import type { FileRecordPreviewProps } from "../files/preview-props";
import { useFileAddress } from "../files/use-file-address";
import { PreviewErrorState, PreviewLoadingState, PreviewSurface } from "../header/preview-states";

/** A film, to be played in place. */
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
        controls
        controlsList="nodownload"
        preload="metadata"
        src={address}
        aria-label={label}
        onError={() => setHasFailed(true)}
        className="max-h-full max-w-full rounded-md"
      />
    </PreviewSurface>
  );
}
