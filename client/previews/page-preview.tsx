import type { FileRecordPreviewProps } from "./files/preview-props";
import { useFileAddress } from "./files/use-file-address";
import { LoadFailed, Waiting } from "./preview-states";

/** A page as it looks. It comes from the files' own origin, and nothing in it runs. */
export function PagePreview({ file, label }: FileRecordPreviewProps) {
  const { data: address, error, refetch, isFetching } = useFileAddress(file);
  if (!address) {
    if (!error) return <Waiting />;
    return <LoadFailed error={error} onRetry={() => void refetch()} isRetrying={isFetching} />;
  }
  return (
    <iframe
      src={address}
      title={label}
      sandbox=""
      referrerPolicy="no-referrer"
      // Pages that name no colours count on the browser's light ground.
      className="min-h-0 w-full flex-1 border-0 bg-[Canvas] scheme-light"
    />
  );
}
