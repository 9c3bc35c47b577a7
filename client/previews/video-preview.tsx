/*
 * Plays a stored video from an address that is looked up first. Failure to get the address and
 * failure to play it lead to the same error view, whose retry asks for the address again.
 */
import { useState } from "react";
import type { FileRecordPreviewProps } from "./files/preview-props";
import { useFileAddress } from "./files/use-file-address";
import { LoadFailed, Waiting } from "./preview-states";

/** A film, to be played in place. */
export function VideoPreview({ file, label }: FileRecordPreviewProps) {
  const { data: address, error, refetch, isFetching } = useFileAddress(file);
  const [hasFailed, setHasFailed] = useState(false);
  const retry = async () => {
    // The failure is cleared only after the new answer, so the error view stays up meanwhile.
    // Clearing it then mounts a fresh video element, which loads even if the address is unchanged.
    await refetch();
    setHasFailed(false);
  };
  if (hasFailed || error) {
    return <LoadFailed error={error} onRetry={() => void retry()} isRetrying={isFetching} />;
  }
  if (!address) return <Waiting />;
  return (
    <div className="flex min-h-0 flex-1 items-center justify-center p-4.5">
      {/* biome-ignore lint/a11y/useMediaCaption: stored films come without captions. */}
      <video
        controls
        preload="metadata"
        src={address}
        aria-label={label}
        onError={() => setHasFailed(true)}
        className="max-h-full max-w-full rounded-md"
      />
    </div>
  );
}
