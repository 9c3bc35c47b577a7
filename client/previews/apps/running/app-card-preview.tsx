/*
 * Shows an app through the shared HTML frame with annotations and interactions switched off,
 * asking for the address by app id only when the frame calls for it.
 */
import { HtmlPreviewFrame } from "@/client/previews/frame/html-preview-frame";
import { PreviewErrorState } from "@/client/previews/header/preview-states";
import { resolveAppPreviewUrl } from "./app-preview-url";

interface AppCardPreviewProps {
  readonly appId: string;
  readonly name: string;
  /**
   * Goes into the query key only; a new revision makes a new key, so an address kept under the old
   * one isn't reused.
   */
  readonly revision: number | undefined;
}

/** A running app to be looked at, as the card of it shows. */
export function AppCardPreview({ appId, name, revision }: AppCardPreviewProps) {
  return (
    <HtmlPreviewFrame
      fileId={appId}
      fileName={name}
      fileContentType="text/html"
      annotationsAllowed={false}
      interactionsEnabled={false}
      queryKey={["app-card-preview", appId, revision]}
      resolvePreviewUrl={(signal) => resolveAppPreviewUrl(appId, signal)}
      renderError={() => <PreviewErrorState title="Preview unavailable" />}
    />
  );
}
