/*
 * Shows the image at the address of a file, with a waiting state over it until the browser has
 * loaded it. A failed address and a failed image both lead to the same error view, whose retry
 * fetches the address again.
 */
import { useState } from "react";
import { cn } from "@/client/kit/cn";
import type { FileRecordPreviewProps } from "./files/preview-props";
import { useFileAddress } from "./files/use-file-address";
import { LoadFailed, Waiting } from "./preview-states";

/** A picture as large as there is room for, and never larger than it is. */
export function PicturePreview({ file, label }: FileRecordPreviewProps) {
  const address = useFileAddress(file);
  const [state, setState] = useState<"loading" | "loaded" | "failed">("loading");
  // The state changes after the fetch, so the error view stays and can show that a retry is
  // running.
  const retry = async () => {
    await address.refetch();
    setState("loading");
  };
  if (state === "failed" || address.error) {
    return <LoadFailed error={address.error} onRetry={() => void retry()} isRetrying={address.isFetching} />;
  }
  // While it loads, the image is invisible but rendered, because its load event ends the waiting.
  return (
    <div className="relative flex min-h-0 flex-1 items-center justify-center p-4.5">
      {state === "loading" && <Waiting className="absolute inset-0" />}
      {address.data && (
        <img
          src={address.data}
          alt={label}
          onLoad={() => setState("loaded")}
          onError={() => setState("failed")}
          className={cn(
            "max-h-full max-w-full rounded-md object-contain",
            state === "loading" && "invisible",
          )}
        />
      )}
    </div>
  );
}
