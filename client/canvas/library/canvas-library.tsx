/*
 * Puts files into a canvas's library by two ways, drop and file picker, and hands the rest of the
 * work to the compact or the full form. Both ways end in one function, which checks that adding is
 * allowed before it calls the owner's callback. Upload and creation controls are built here once
 * and passed down as header actions, so the two forms differ in layout and not in what can be
 * done. The items themselves are not held here: a new file shows up when the owner passes a new
 * list.
 */
import { type ChangeEvent, useRef } from "react";
import type { PanelItem, PanelTabId } from "@/client/canvas/tabs/panel-item";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { useAnalyticsClick } from "@/client/kit/use-analytics-click";
import type { ArtifactKind } from "./artifact-kinds";
import { CompactLibrary } from "./compact-library";
import { CreateArtifactMenu } from "./create-artifact-menu";
import { FullLibrary } from "./full-library";
import type { LibraryContentProps } from "./library-content";
import type { LibraryItemMenu } from "./library-item-menu";
import { LibraryUploadButton } from "./library-upload";
import { useFileDrop } from "./use-file-drop";

export interface CanvasLibraryProps {
  readonly items: readonly PanelItem[];
  readonly onSelect: (id: PanelTabId) => void;
  /** Without it nothing can be added. Tells of its own failures. */
  readonly onAddFiles?: ((files: File[]) => Promise<unknown>) | undefined;
  /** Without it nothing can be made here. Tells of its own failures. */
  readonly onGenerateOutput?: ((kind: ArtifactKind) => Promise<unknown>) | undefined;
  readonly isAddingFiles?: boolean;
  readonly menu?: LibraryItemMenu | undefined;
  readonly compact?: boolean;
  /** Stands out among the lines of the compact form. */
  readonly activeItemId?: PanelTabId | undefined;
  readonly showAllCompactItems?: boolean;
  /** Leaves the ground to what it stands on. */
  readonly transparent?: boolean;
}

/** Lists the things beside a canvas's text: those made for it, and those brought in. Dropped files join them. */
export function CanvasLibrary({
  onAddFiles,
  onGenerateOutput,
  isAddingFiles = false,
  compact = false,
  transparent = false,
  ...list
}: CanvasLibraryProps) {
  const fileInput = useRef<HTMLInputElement>(null);
  // Also false while an upload runs, so a second batch can't start by drop or picker until the
  // owner clears `isAddingFiles`.
  const canAdd = onAddFiles !== undefined && !isAddingFiles;
  const addFiles = (files: File[]) => {
    // An empty list never reaches the owner. The empty catch keeps a rejected promise from
    // surfacing as an unhandled rejection.
    if (canAdd && files.length > 0) onAddFiles(files).catch(() => {});
  };
  const { isDraggingFiles, dropHandlers } = useFileDrop(canAdd, addFiles);
  const recordChoosing = useAnalyticsClick({
    analyticsId: "canvas-library-file-input",
    analyticsCategory: "canvas-library",
  });
  const addChosen = ({ currentTarget }: ChangeEvent<HTMLInputElement>) => {
    // The spread copies the files into an array first, because resetting the input's value below
    // empties its selection.
    addFiles([...(currentTarget.files ?? [])]);
    // The same file may be chosen again.
    currentTarget.value = "";
  };

  // Undefined without `onAddFiles`, which removes the upload button along with the input. During
  // an upload it stays defined but disabled, so the button remains in place and shows its loading
  // state.
  const upload = onAddFiles && { disabled: isAddingFiles, onClick: () => fileInput.current?.click() };
  const content: LibraryContentProps = {
    ...list,
    upload,
    headerActions: {
      Artifacts: onGenerateOutput && <CreateArtifactMenu onGenerateOutput={onGenerateOutput} />,
      Sources: upload && (
        <LibraryUploadButton
          {...upload}
          label={isAddingFiles ? "Uploading files" : "Upload files"}
          loading={isAddingFiles}
        />
      ),
    },
  };
  // The drop handlers sit on the root, so the whole library takes files. The overlay ignores the
  // pointer: drag events keep reaching the content beneath it and bubble up to here.
  return (
    <div
      {...dropHandlers}
      className={cn(
        "relative flex min-h-0 flex-1 flex-col rounded-[inherit]",
        !transparent && "bg-background",
      )}
    >
      {onAddFiles && (
        <input
          ref={fileInput}
          type="file"
          multiple
          hidden
          disabled={isAddingFiles}
          onClick={recordChoosing}
          onChange={addChosen}
        />
      )}
      {compact ? <CompactLibrary {...content} /> : <FullLibrary {...content} />}
      {isDraggingFiles && (
        <div className="pointer-events-none absolute inset-2 z-10 flex flex-col items-center justify-center gap-2 rounded-lg border border-primary border-dashed bg-background/90 p-4 text-center font-medium text-sm">
          <Icon name="IconCloudUpload" size={24} className="text-primary" />
          Drop files to add them to Library
        </div>
      )}
    </div>
  );
}
