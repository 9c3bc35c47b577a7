/*
 * Looks up the first entry of the renderer table that accepts a file and draws it inside an error
 * boundary, either as a viewer with an optional header or as a bare thumbnail. When no entry
 * accepts the file, a thumbnail becomes the file type mark, while a viewer explains why nothing is
 * drawn and offers a download. An error thrown while drawing is logged and reported, then replaced
 * by an error state whose retry resets the boundary.
 */
import { CatchBoundary, type ErrorComponentProps } from "@tanstack/react-router";
import type { FileRecord } from "@/api/types";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { formatBytes } from "@/client/core/format/format-bytes";
import { Button } from "@/client/kit/buttons/button";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Icon } from "@/client/kit/icons/icon";
import { PreviewHeaderVariant } from "../header/preview-header-controls";
import { PreviewErrorState, PreviewSurface } from "../header/preview-states";
import { downloadFile } from "./download-file";
import { exceedsInlineLimit, inlineLimitBytes } from "./file-kind";
import type { PreviewMode } from "./preview-props";
import { previewRenderers } from "./preview-renderers";
import { FileTypeMark } from "./small-previews";

interface FilePreviewProps {
  readonly file: FileRecord;
  /** How the file is called where it is shown. */
  readonly label?: string;
  readonly mode?: PreviewMode;
}

/** A stored file in place, as files of its kind are shown. Fills its box. */
export function FilePreview({ file, label = file.filename, mode = "viewer" }: FilePreviewProps) {
  const isThumbnail = mode === "thumbnail";
  // No match can mean two things, because the table's entries also refuse a file above its inline
  // limit: the kind has no renderer, or the file is too large. NotShown tells the two apart.
  const renderer = previewRenderers.find(({ matches }) => matches(file));
  if (!renderer) return isThumbnail ? <FileTypeMark file={file} /> : <NotShown file={file} />;
  // In a thumbnail the type mark lies behind the content and stays visible until something opaque
  // is painted over it; `isolate` keeps its negative z-index within this box. The boundary is
  // keyed by the file's id, so an error caught for one file isn't carried over to the next.
  return (
    <div
      data-preview-thumbnail={isThumbnail || undefined}
      className="relative isolate flex size-full min-h-0 min-w-0 flex-col overflow-hidden"
    >
      {isThumbnail && (
        <div className="absolute inset-0 -z-10">
          <FileTypeMark file={file} />
        </div>
      )}
      <CatchBoundary
        key={file.id}
        getResetKey={() => file.id}
        errorComponent={FailedPreview}
        onCatch={(error, { componentStack }) => {
          appBridge.logger.error("Failed to draw a preview", { error, componentStack });
          reportException(error, { componentStack });
        }}
      >
        {!isThumbnail && renderer.headerVariant && <PreviewHeaderVariant variant={renderer.headerVariant} />}
        {renderer.render(file, label, mode)}
      </CatchBoundary>
    </div>
  );
}

/**
 * Retrying clears the caught error, which renders the boundary's children again.
 */
function FailedPreview({ reset }: ErrorComponentProps) {
  return <PreviewErrorState onRetry={reset} />;
}

/** Says why there is nothing to be seen, and offers the file itself. */
function NotShown({ file }: { readonly file: FileRecord }) {
  const icon = <FileTypeIcon contentType={file.content_type} filename={file.filename} size={24} />;
  const download = (
    <Button
      variant="outline"
      size="sm"
      analyticsId="download-previewed-file"
      analyticsCategory="file-preview"
      onClick={() => void downloadFile(file)}
    >
      <Icon name="IconShareArrowDown" />
      Download
    </Button>
  );
  // The limit is checked again here because the failed lookup gives no reason.
  if (exceedsInlineLimit(file)) {
    const [size, limit] = [file.size, inlineLimitBytes(file)].map(formatBytes);
    return (
      <PreviewErrorState
        icon={icon}
        title="File too large to render"
        description={`This file is ${size}. Inline rendering is limited to ${limit}.`}
      >
        {download}
      </PreviewErrorState>
    );
  }
  return (
    <PreviewSurface className="flex flex-col items-center justify-center gap-4 p-6 text-center text-icon-stroke">
      {icon}
      <p className="text-secondary-foreground text-sm">No preview available for this file type.</p>
      {download}
    </PreviewSurface>
  );
}
