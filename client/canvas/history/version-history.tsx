/*
 * Holds the state of the open history dialog and connects its parts. The loaded pages are joined
 * into one list, from which a selection is made; list, preview and footer work from that same
 * selection. Restoring writes the selected version into the open text and closes the dialog, while
 * deleting passes through a confirmation first. Whether either is offered depends on the right to
 * edit, and restoring also on the version's stored state and on the live text being ready.
 */
import { useRef, useState } from "react";
import type { Canvas, CanvasHistoryEntry } from "@/api/types";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { useLiveCanvasProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { useCollaborationReady } from "@/client/editor/collaboration/provider/use-collaboration-ready";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DialogContent, DialogDescription, DialogTitle } from "@/client/kit/overlays/dialog";
import { DeleteVersionDialog } from "./delete-version-dialog";
import { restoreVersion } from "./restore-version";
import { useCanvasHistory } from "./use-canvas-history";
import { useDeleteVersion } from "./use-delete-version";
import { useVersionSelection } from "./use-version-selection";
import { VersionHistoryMessage } from "./version-history-message";
import { VersionList } from "./version-list";
import { VersionPreview } from "./version-preview";

const DESCRIPTION_ID = "version-history-modal-description";
const ANALYTICS_CATEGORY = "version-history";

interface VersionHistoryProps {
  readonly canvas: Canvas;
  readonly requestedId: string | null;
  readonly isOpen: boolean;
  readonly onClose: () => void;
}

/** The content of the history's dialog: a version's text beside the list of all, or why there is none. */
export function VersionHistory({ canvas, requestedId, isOpen, onClose }: VersionHistoryProps) {
  // Disabled as soon as the dialog begins to close, although the content stays mounted until it
  // has faded out.
  const history = useCanvasHistory(canvas.id, { enabled: isOpen });
  // The pages are joined in the order in which they were loaded, so versions[0] is the first entry
  // of the first page, which counts as the newest below. Before any data the list is empty.
  const versions = history.data?.pages.flatMap((page) => page.data) ?? [];
  const { selectedVersion, select } = useVersionSelection(history, versions, requestedId);
  // The version whose deletion waits for confirmation, or null when none does.
  const [toDelete, setToDelete] = useState<CanvasHistoryEntry | null>(null);
  const deleteVersion = useDeleteVersion(canvas.id);
  const list = useRef<HTMLDivElement>(null);
  /** A narrow window has room for one of the two. */
  const [narrowView, setNarrowView] = useState<"list" | "preview">("list");

  const provider = useLiveCanvasProvider(canvas.id, canvas.organization_id);
  const { ready: isTextThere } = useCollaborationReady({ collabProvider: provider });
  const canEdit = canEditCanvas(canvas);
  const hasText = Boolean(selectedVersion?.content_yjs_data);
  // A first version without a stored state gets no restore button. A later one without it, such as
  // version 2, gets a disabled button, because hasText is also part of canRestore.
  const isRestoreShown = canEdit && selectedVersion !== null && (selectedVersion.version > 1 || hasText);
  // The newest version is recognised by identity, so the selection has to be the very object that
  // is in the list.
  const canRestore = hasText && selectedVersion !== versions[0] && isTextThere;
  // Tells finalFocus where the focus goes on closing: into the editor after a restore, otherwise
  // to the dialog's default.
  const [isRestored, setIsRestored] = useState(false);
  const restore = () => {
    // A restore that fails returns here and leaves the dialog open, with the selection as it was.
    if (!selectedVersion || !restoreVersion(canvas.id, selectedVersion)) return;
    setIsRestored(true);
    onClose();
  };
  // Also true while the first page loads and after it failed; the message shown then tells these
  // cases apart.
  const isEmpty = versions.length === 0;
  return (
    <DialogContent
      aria-describedby={DESCRIPTION_ID}
      // Who sees the old text again may want to take that back with a key.
      finalFocus={isRestored ? () => currentContentEditors.get(canvas.id)?.view.dom ?? true : undefined}
      className={cn(
        isEmpty ? (history.isError ? "max-w-md" : "max-w-sm") : "h-[70vh] max-w-[95vw] max-md:h-[85vh]",
      )}
      innerClassName="gap-0 overflow-hidden p-0"
    >
      <header className="border-border border-b px-5 py-4 pr-12">
        <DialogTitle>Version History</DialogTitle>
        <DialogDescription id={DESCRIPTION_ID} className="sr-only">
          View and restore older versions of this document.
        </DialogDescription>
      </header>
      {isEmpty ? (
        <VersionHistoryMessage history={history} />
      ) : (
        <div className="flex min-h-0 flex-1">
          <section
            aria-label="Preview"
            className={cn("flex min-w-0 flex-1 flex-col", narrowView === "list" && "max-md:hidden")}
          >
            <Button
              variant="ghost"
              size="compact"
              analyticsId="version-history-back"
              analyticsCategory={ANALYTICS_CATEGORY}
              className="m-2 self-start md:hidden"
              onClick={() => setNarrowView("list")}
            >
              <Icon name="IconArrowLeft" />
              Back to versions
            </Button>
            <VersionPreview canvas={canvas} versions={versions} selectedVersion={selectedVersion} />
          </section>
          <div
            ref={list}
            className={cn(
              "flex min-h-0 w-full flex-col border-border md:w-80 md:shrink-0 md:border-l",
              narrowView === "preview" && "max-md:hidden",
            )}
          >
            <VersionList
              history={history}
              versions={versions}
              selectedVersion={selectedVersion}
              canRestore={canRestore}
              onSelect={(version) => {
                // In a wide window both sides are visible anyway, so the change of view shows only
                // in a narrow one, where the list gives way to the preview.
                select(version);
                setNarrowView("preview");
              }}
              onRestore={isRestoreShown ? restore : undefined}
              onDelete={canEdit ? setToDelete : undefined}
            />
          </div>
        </div>
      )}
      {selectedVersion && (
        <footer className="flex justify-end gap-2 border-border border-t px-5 py-3">
          <Button
            variant="outline"
            size="sm"
            analyticsId="cancel-version-restore"
            analyticsCategory={ANALYTICS_CATEGORY}
            onClick={onClose}
          >
            Cancel
          </Button>
          {isRestoreShown && (
            <Button
              size="sm"
              disabled={!canRestore}
              analyticsId="restore-version"
              analyticsCategory={ANALYTICS_CATEGORY}
              onClick={restore}
            >
              <Icon name="IconHistory" />
              Restore this version
            </Button>
          )}
        </footer>
      )}
      <DeleteVersionDialog
        version={toDelete}
        findNextFocus={() => list.current?.querySelector("button") ?? null}
        onCancel={() => setToDelete(null)}
        onDelete={(version) => {
          // The selection is cleared before the deletion is sent, so the preview doesn't go on
          // showing a version that is about to leave the list. Deleting another version leaves the
          // selection alone.
          if (version.id === selectedVersion?.id) select(null);
          setToDelete(null);
          deleteVersion(version.id);
        }}
      />
    </DialogContent>
  );
}
