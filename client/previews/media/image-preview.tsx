/*
 * Fetches a file's address, then lets an `img` load it, and either step can fail. The query
 * reports the first failure and `state` the second; both lead to the same error view with one
 * retry.
 */
import { useState } from "react";
import { cn } from "@/client/kit/cn";
import type { FileRecordPreviewProps } from "../files/preview-props";
import { useFileAddress } from "../files/use-file-address";
import { PreviewErrorState, PreviewLoadingState, PreviewSurface } from "../header/preview-states";

/** A picture as large as there is room for, and never larger than it is. */
export function ImagePreview({ file, label }: FileRecordPreviewProps) {
  const { data: address, isError, isFetching, refetch } = useFileAddress(file);
  // Follows the `img` element, not the query for its address.
  const [state, setState] = useState<"loading" | "loaded" | "failed">("loading");
  if (state === "failed" || isError) {
    const retry = async () => {
      // The address is renewed first. Setting "loading" earlier would bring back the `img` with
      // the old one.
      await refetch();
      setState("loading");
    };
    return <PreviewErrorState onRetry={() => void retry()} isRetrying={isFetching} />;
  }
  // The picture must be in the document to load, so until then it is merely invisible under the
  // loading layer.
  return (
    <PreviewSurface className="flex items-center justify-center p-4.5">
      {state === "loading" && (
        <div className="absolute inset-0">
          <PreviewLoadingState />
        </div>
      )}
      {address && (
        <img
          src={address}
          alt={label}
          onLoad={() => setState("loaded")}
          onError={() => setState("failed")}
          className={cn(
            "max-h-full max-w-full rounded-md object-contain",
            state === "loading" && "invisible",
          )}
        />
      )}
    </PreviewSurface>
  );
}
