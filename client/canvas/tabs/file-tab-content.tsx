/*
 * Shows a stored file in a tab of the panel, from the first request to the preview. The query's
 * result is boiled down to a status by fileStatus, and the switch gives every status its own view.
 * Where the file can't be shown, the view gets onClose, so that people can get rid of the tab.
 */
import { useQuery } from "@tanstack/react-query";
import { AttachmentFileView } from "@/client/canvas/attachments/attachment-file-view";
import { fileQueryOptions } from "@/client/core/queries/files";
import { Button } from "@/client/kit/buttons/button";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { PreviewHeader } from "@/client/previews/header/preview-header";
import { PreviewHeaderProvider } from "@/client/previews/header/preview-header-provider";
import { fileStatus } from "./file-status";
import { UnavailableTabNotice } from "./unavailable-tab-notice";

interface FileTabContentProps {
  readonly fileId: string;
  readonly onClose: () => void;
}

/** A stored file that isn't attached to the canvas. */
export function FileTabContent({ fileId, onClose }: FileTabContentProps) {
  const query = useQuery(fileQueryOptions(fileId));
  // An error that means out of reach wins over data already loaded, while data wins over other
  // errors. A failed refresh therefore keeps the preview on the screen.
  const state = fileStatus(query);
  switch (state.status) {
    // The spinner fades in after 300 ms, so that a quick answer doesn't make it flash.
    case "loading":
      return (
        <div
          role="status"
          aria-label="Loading"
          className="flex h-full items-center justify-center transition-opacity delay-300 starting:opacity-0"
        >
          <Spinner size="md" />
        </div>
      );
    case "unavailable":
      return <UnavailableTabNotice title="This file is no longer available" onClose={onClose} />;
    // Reached only without data; the retry runs the same query again, and isFetching shows that it
    // is under way.
    case "failed":
      return (
        <ErrorState
          title="There was an error loading this file"
          error={query.error}
          onRetry={() => void query.refetch()}
          isRetrying={query.isFetching}
          analyticsCategory="canvas-panel-tabs"
          className="h-full"
        >
          <Button
            variant="outline"
            size="sm"
            analyticsId="close-failed-canvas-panel-tab"
            analyticsCategory="canvas-panel-tabs"
            onClick={onClose}
          >
            Close tab
          </Button>
        </ErrorState>
      );
    case "ready":
      return (
        <PreviewHeaderProvider>
          <PreviewHeader />
          <AttachmentFileView file={state.file} label={state.file.filename} />
        </PreviewHeaderProvider>
      );
  }
}
