/*
 * Holds a file's history together: whether the sheet is open, the query for the versions, and the
 * version picked for restoring. Opening the sheet enables the query, the list shows its result,
 * and choosing Restore fills the selection that opens the dialog within. A finished restore first
 * hands the new attachment to the parent and then refetches the list. Previewing closes the sheet
 * and leaves the showing to the parent.
 */
import { useEffect, useEffectEvent, useState } from "react";
import type { AttachmentRevision, CanvasAttachment } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { Sheet, SheetContent, SheetDescription, SheetHeader, SheetTitle } from "@/client/kit/overlays/sheet";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { downloadStoredFile } from "@/client/previews/files/stored-files";
import { FileHistoryList } from "./file-history-list";
import { RestoreVersionDialog } from "./restore-version-dialog";
import type { RestoreSelection } from "./revisions";
import { useAttachmentVersions } from "./use-attachment-versions";

const DESCRIPTION_ID = "file-history-description";

interface FileHistorySheetProps {
  readonly canvasId: string;
  readonly attachmentId: string;
  readonly attachmentLabel: string;
  readonly currentVersion: number;
  readonly canRestore: boolean;
  /** Called with the version to be looked at, and with null for the current one. */
  readonly onPreview: (revision: AttachmentRevision | null) => void;
  /**
   * Gets the attachment that the restore request returned, before the list is fetched again.
   */
  readonly onAttachmentRestored: (attachment: CanvasAttachment) => void;
  /** Without it the sheet keeps to itself whether it is open. */
  readonly open?: boolean | undefined;
  readonly onOpenChange?: (isOpen: boolean) => void;
  readonly hideTrigger?: boolean;
}

/** All versions of an attached file, to look at, to save and to bring back. */
export function FileHistorySheet({
  canvasId,
  attachmentId,
  attachmentLabel,
  currentVersion,
  canRestore,
  onPreview,
  onAttachmentRestored,
  open,
  onOpenChange,
  hideTrigger = false,
}: FileHistorySheetProps) {
  const [isOwnOpen, setIsOwnOpen] = useState(false);
  // The restore dialog is open while this is set. It keeps the version number that was current at
  // the click, even if currentVersion moves on while the dialog is up.
  const [selection, setSelection] = useState<RestoreSelection | null>(null);
  // A given value wins, false included. The sheet's own state counts when open is undefined.
  const isOpen = open ?? isOwnOpen;
  // The own state is written even when the parent controls the sheet. It has no effect on isOpen
  // as long as open is given.
  const setIsOpen = (next: boolean) => {
    setIsOwnOpen(next);
    onOpenChange?.(next);
  };
  // The query waits for the sheet to open, so a closed history causes no request by itself.
  const versions = useAttachmentVersions(canvasId, attachmentId, { enabled: isOpen });

  // Others change the file while its history is open.
  const newest = versions.data?.pages[0]?.data[0]?.version;
  // Versions come newest first, so the first entry of the first page is the highest one loaded.
  // With 5 loaded and currentVersion at 7 the list is behind; with 7 loaded it isn't. While
  // nothing is loaded, newest is undefined and the first fetch is left to do its work.
  const isBehind = isOpen && newest !== undefined && newest < currentVersion;
  // With cancelRefetch off, a fetch already under way is joined instead of started over. Being an
  // effect event, it sees the latest query without making the effect depend on it.
  const catchUp = useEffectEvent(() => versions.refetch({ cancelRefetch: false }));
  // Depends on the flag alone, so a refetch that still brings an older list doesn't set off a loop
  // of requests.
  useEffect(() => {
    if (isBehind) void catchUp();
  }, [isBehind]);

  const preview = (revision: AttachmentRevision) => {
    onPreview(revision.version === currentVersion ? null : revision);
    setIsOpen(false);
  };
  // Errors are caught here because the list's callback drops the promise. Without the catch a
  // failed download would be an unhandled rejection, and the user would see no message.
  const download = async ({ file }: AttachmentRevision) => {
    try {
      await downloadStoredFile(file.id, file.filename);
    } catch (error) {
      showErrorToast(error, "Failed to download file");
    }
  };
  // The dialog awaits this promise, so it stays locked until the refetch has settled.
  const finishRestore = async (attachment: CanvasAttachment) => {
    onAttachmentRestored(attachment);
    await versions.refetch();
  };
  return (
    <>
      {!hideTrigger && (
        <Tooltip content={`View version history for ${attachmentLabel}`}>
          <Button
            variant="ghost"
            size="compact"
            aria-label={`History for ${attachmentLabel}, current version ${currentVersion}`}
            analyticsId="open-canvas-attachment-version-history"
            analyticsCategory="canvas-file-tab"
            onClick={() => setIsOpen(true)}
          >
            <Icon name="IconHistory" />
            <span className="@max-[340px]:sr-only">History</span>
          </Button>
        </Tooltip>
      )}
      <Sheet open={isOpen} onOpenChange={setIsOpen}>
        <SheetContent aria-describedby={DESCRIPTION_ID} className="w-full gap-0 sm:max-w-md">
          <SheetHeader className="border-border border-b pr-12">
            <SheetTitle>File history</SheetTitle>
            <SheetDescription id={DESCRIPTION_ID} className="wrap-anywhere">
              <span className="posthog-sensitive">{attachmentLabel}</span> · Current version {currentVersion}
            </SheetDescription>
          </SheetHeader>
          <FileHistoryList
            versions={versions}
            currentVersion={currentVersion}
            canRestore={canRestore}
            onPreview={preview}
            onDownload={(revision) => void download(revision)}
            onRestore={(revision) => setSelection({ revision, expectedVersion: currentVersion })}
          />
          {/* Inside the sheet, so that Escape closes one after the other. */}
          <RestoreVersionDialog
            canvasId={canvasId}
            attachmentId={attachmentId}
            selection={selection}
            onOpenChange={(isStillOpen) => !isStillOpen && setSelection(null)}
            onRestored={finishRestore}
          />
        </SheetContent>
      </Sheet>
    </>
  );
}
