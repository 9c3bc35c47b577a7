import type { PreviewProps } from "../files/preview-props";
import { getHtmlPreviewUrl } from "../files/stored-files";
import { HtmlPreviewFrame } from "./html-preview-frame";

/** A stored page as it looks, and as it works: its scripts run, closed off from everything. */
export function HtmlFilePreview({ thumbnail = false, ...file }: PreviewProps) {
  return (
    <HtmlPreviewFrame
      {...file}
      // On its card the page is used as it is; comments are for the large one.
      annotationsAllowed={!thumbnail}
      queryKey={["html-preview-url", file.fileId]}
      resolvePreviewUrl={(signal) => getHtmlPreviewUrl(file.fileId, signal)}
    />
  );
}
