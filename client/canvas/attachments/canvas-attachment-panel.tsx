/*
 * Shows an attachment's content and, for a file with more than one version, lets the user preview
 * and restore older ones. Choosing a version in the history sheet sets `previewed`, which swaps
 * the content and puts a banner above it. The banner can set `selection`, which opens the dialog
 * to confirm a restore. A restore from the sheet or the dialog ends in `showRestored`, which
 * returns to the current file and updates the cache. Whether the sheet is open lives in the shared
 * tab state, where that exists, so controls outside the panel can open it.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useState } from "react";
import type { AttachmentRevision, CanvasAttachment } from "@/api/types";
import { attachmentName, shownAttachmentData } from "@/client/canvas/tabs/canvas-attachments";
import { usePanelTabState } from "@/client/canvas/tabs/panel-tab-state";
import { ComposerAttachmentsProvider } from "@/client/chat/composer/composer-attachments-provider";
import {
  canvasAttachmentsQueryOptions,
  upsertCachedCanvasAttachment,
} from "@/client/core/queries/canvas-attachments";
import { PreviewHeaderScope } from "@/client/previews/header/preview-header-controls";
import { AttachmentContentView } from "./attachment-content-view";
import { FileHistorySheet } from "./file-history-sheet";
import { HistoricalVersionBanner } from "./historical-version-banner";
import { RestoreVersionDialog } from "./restore-version-dialog";
import type { RestoreSelection } from "./revisions";

interface CanvasAttachmentPanelProps {
  readonly canvasId: string;
  readonly attachment: CanvasAttachment;
  readonly canEdit: boolean;
  /** Whether the attachment's tab is the one in sight. */
  readonly isActive: boolean;
}

/** The content of an attachment's tab: the attached thing itself and, for a file, its older versions. */
export function CanvasAttachmentPanel({
  canvasId,
  attachment,
  canEdit,
  isActive,
}: CanvasAttachmentPanelProps) {
  const [previewed, setPreviewed] = useState<AttachmentRevision | null>(null);
  // Holds the expected version as it was at the click. If the attachment moves from 5 to 6 while
  // the dialog is open, the selection still says 5.
  const [selection, setSelection] = useState<RestoreSelection | null>(null);
  const queryClient = useQueryClient();
  const tabState = usePanelTabState();
  // Stands before the early return, since hooks have to run in the same order on every render.
  usePreviewedFile(attachment.id, previewed);

  const data = shownAttachmentData(attachment.data);
  if (!data) return null;
  // An attachment without a version counts as its first, so it gets no history: the sheet needs a
  // version above 1.
  const currentVersion = attachment.version ?? 1;
  const isFile = data.type === "file";
  // Leaves the preview first, or the old revision would go on covering the restored file. The
  // cache then gets the answer at once, and the list is read again without anyone waiting for it.
  const showRestored = (restored: CanvasAttachment) => {
    setPreviewed(null);
    upsertCachedCanvasAttachment(queryClient, canvasId, restored);
    void queryClient.invalidateQueries(canvasAttachmentsQueryOptions(canvasId));
  };
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {previewed && (
        <HistoricalVersionBanner
          version={previewed.version}
          currentVersion={currentVersion}
          onViewCurrent={() => setPreviewed(null)}
          onRestore={
            canEdit ? () => setSelection({ revision: previewed, expectedVersion: currentVersion }) : undefined
          }
        />
      )}
      <div className="flex min-h-0 flex-1 flex-col">
        <PreviewHeaderScope active={isActive} floatingHeader={!previewed}>
          {previewed && isFile ? (
            // Nobody comments on what is no longer so.
            <ComposerAttachmentsProvider canvasId={canvasId}>
              <AttachmentContentView
                attachment={{
                  ...attachment,
                  name: previewed.name,
                  data: { type: "file", file: previewed.file },
                }}
              />
            </ComposerAttachmentsProvider>
          ) : (
            <AttachmentContentView attachment={attachment} />
          )}
        </PreviewHeaderScope>
      </div>
      {isFile && currentVersion > 1 && (
        <FileHistorySheet
          canvasId={canvasId}
          attachmentId={attachment.id}
          attachmentLabel={attachmentName(data, attachment.name)}
          currentVersion={currentVersion}
          canRestore={canEdit}
          hideTrigger
          onPreview={setPreviewed}
          onAttachmentRestored={showRestored}
          {...(tabState && {
            open: isActive && tabState.fileHistoryAttachmentId === attachment.id,
            // Writes back to the shared state that `open` is read from. Without that state neither
            // prop is passed, and the sheet isn't controlled from here.
            onOpenChange: (isOpen: boolean) =>
              isOpen ? tabState.openFileHistory(attachment.id) : tabState.closeFileHistory(),
          })}
        />
      )}
      <RestoreVersionDialog
        canvasId={canvasId}
        attachmentId={attachment.id}
        selection={selection}
        onOpenChange={(isOpen) => !isOpen && setSelection(null)}
        onRestored={async (restored) => showRestored(restored)}
      />
    </div>
  );
}

/** Lets the tab's menu act on the version that is looked at. */
function usePreviewedFile(attachmentId: string, previewed: AttachmentRevision | null): void {
  const tabState = usePanelTabState();
  // Reads the latest tab state without making it a dependency of the effect. Otherwise a report
  // that changes that state could set off the effect again.
  const report = useEffectEvent((id: string, file: AttachmentRevision["file"] | null) =>
    tabState?.setPreviewedFile(id, file && { fileId: file.id, filename: file.filename }),
  );
  useEffect(() => {
    // Nothing is reported while the current file is shown; the cleanup of the preview before it
    // has already removed the entry.
    if (!previewed) return undefined;
    report(attachmentId, previewed.file);
    // Runs when the preview ends or changes and when the panel unmounts. From version 2 to 4 the
    // entry is cleared and then set anew; if the attachment changes, the old id is the one
    // cleared.
    return () => report(attachmentId, null);
  }, [attachmentId, previewed]);
}
