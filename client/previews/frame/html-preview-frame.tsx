import type { QueryKey } from "@tanstack/react-query";
import { type ReactNode, useEffect, useEffectEvent } from "react";
import { PreviewErrorState, PreviewLoadingState } from "../header/preview-states";
import { FramedPage, type FramedPageProps } from "./framed-page";
import type { PreviewUrlResult } from "./preview-url";
import { usePinnedPreview } from "./use-pinned-preview";

export interface HtmlPreviewFrameProps extends Omit<FramedPageProps, "preview"> {
  readonly queryKey: QueryKey;
  readonly resolvePreviewUrl: (signal: AbortSignal) => Promise<PreviewUrlResult>;
  /** Hears of each address that is shown. */
  readonly onPreviewDisplayed?: (preview: PreviewUrlResult) => void;
  /** What stands in place of the page when there is no address; nothing for the common error state. */
  readonly renderError?: (error: unknown) => ReactNode;
}

/** A page that the service drew, closed off from this one: its scripts run, and reach nothing here. */
export function HtmlPreviewFrame({
  queryKey,
  resolvePreviewUrl,
  onPreviewDisplayed,
  renderError,
  ...pageProps
}: HtmlPreviewFrameProps) {
  const errorView = (error: unknown) => renderError?.(error) ?? null;
  const { preview, failure, address } = usePinnedPreview({
    fileId: pageProps.fileId,
    queryKey,
    resolvePreviewUrl,
    hasView: (error) => errorView(error) !== null,
  });

  const tellDisplayed = useEffectEvent((displayed: PreviewUrlResult) => onPreviewDisplayed?.(displayed));
  useEffect(() => {
    if (preview) tellDisplayed(preview);
  }, [preview]);

  if (failure) return errorView(failure.error);
  // A new document gets a frame of its own: in the old one it would be a step of the window's history.
  if (preview) return <FramedPage key={preview.url} {...pageProps} preview={preview} />;
  if (address.error && !address.isFetching) {
    return <PreviewErrorState onRetry={() => void address.refetch()} />;
  }
  return <PreviewLoadingState />;
}
