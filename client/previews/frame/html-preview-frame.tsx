import { type QueryKey, useQuery } from "@tanstack/react-query";
import { type ReactNode, useEffect } from "react";
import { LoadFailed, Waiting } from "../preview-states";
import type { PreviewUrlResult } from "./preview-url";

export interface HtmlPreviewFrameProps {
  /** The file or app that is shown. Another one begins anew. */
  readonly fileId: string;
  readonly fileName: string;
  readonly fileContentType: string;
  /** Stands in the names of the pictures that go with annotations. */
  readonly annotationScreenshotFileKind?: string;
  /** For documents in pages: the pager and the zoom. */
  readonly documentControls?: boolean;
  /** False in thumbnails and cards: the page takes no focus and doesn't scroll. */
  readonly interactionsEnabled?: boolean;
  readonly annotationsAllowed?: boolean;
  readonly queryKey: QueryKey;
  readonly resolvePreviewUrl: (signal: AbortSignal) => Promise<PreviewUrlResult>;
  /** Hears of each address that is shown. */
  readonly onPreviewDisplayed?: (preview: PreviewUrlResult) => void;
  /** What stands in place of the page when there is no address; nothing for the common error state. */
  readonly renderError?: (error: unknown) => ReactNode;
}

/** A page that the service drew, closed off from this one: its scripts run, and reach nothing here. */
export function HtmlPreviewFrame(props: HtmlPreviewFrameProps) {
  const { fileName, interactionsEnabled = true, queryKey, resolvePreviewUrl, onPreviewDisplayed } = props;
  const preview = useQuery({ queryKey, queryFn: ({ signal }) => resolvePreviewUrl(signal) });
  const displayed = preview.data;

  useEffect(() => {
    if (displayed) onPreviewDisplayed?.(displayed);
  }, [displayed, onPreviewDisplayed]);

  if (preview.error) {
    return (
      props.renderError?.(preview.error) ?? (
        <LoadFailed
          error={preview.error}
          onRetry={() => void preview.refetch()}
          isRetrying={preview.isFetching}
        />
      )
    );
  }
  if (!displayed) return <Waiting />;
  return (
    <iframe
      src={displayed.url}
      title={fileName}
      sandbox="allow-scripts"
      referrerPolicy="no-referrer"
      tabIndex={interactionsEnabled ? undefined : -1}
      className="size-full border-0 bg-white"
    />
  );
}
