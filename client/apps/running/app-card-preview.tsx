import { HtmlPreviewFrame } from "@/client/previews/frame/html-preview-frame";
import { PreviewErrorState } from "@/client/previews/header/preview-states";
import { resolveAppPreviewUrl } from "./app-preview-url";

interface AppCardPreviewProps {
  readonly appId: string;
  readonly name: string;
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
      renderError={() => (
        // A card shows its app at a third of its size, at which nobody could read this.
        <div className="size-1/2 origin-top-left scale-200">
          <PreviewErrorState title="Preview unavailable" />
        </div>
      )}
    />
  );
}
