/*
 * Draws the editor's file field with React: a card for each file, a button that adds more, and an
 * area to drop files on. The files live in the node's attributes, not in component state. Adding
 * and removing go through the file operations, which change the document, and the changed node
 * comes back as a prop to be drawn. Local state covers just the highlight during a drag and the
 * uploads under way. Whether the field may be changed is asked of the editor, and asked again when
 * its rights change.
 */
import { type NodeViewProps, NodeViewWrapper, ReactNodeViewRenderer } from "@tiptap/react";
import { type DragEvent, type MouseEvent, useState, useSyncExternalStore } from "react";
import type { ActionItemFile } from "@/api/types";
import { offersChange } from "@/client/action-items/fields/field-view";
import { type CanvasApi, getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { fileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Icon } from "@/client/kit/icons/icon";
import { type FileFieldAttributes, fileField } from "@/shared/document/schema/action-items/field-nodes";
import { FileCard } from "./file-card";
import {
  downloadFieldFile,
  openFilePicker,
  pictureAddressOf,
  removeFileFromField,
  uploadFilesToField,
} from "./file-operations";

/** What the editor has no say in: files dragged over the field, and its buttons. */
const OWN_CONTROLS = "[data-file-remove], [data-file-add], [data-file-download], button";

export const fileFieldView = fileField.extend({
  addNodeView: () =>
    ReactNodeViewRenderer(FileField, {
      // True keeps the event from the editor's own handling. `closest` makes a press on the icon
      // within a button count as one on the button.
      stopEvent: ({ event: { type, target } }) =>
        type.startsWith("drag") ||
        type === "drop" ||
        (target instanceof Element && target.closest(OWN_CONTROLS) !== null),
    }),
});

/** The files that a proposed change carries. */
function FileField({ node, editor, getPos }: NodeViewProps) {
  const { value, singleFile, className, tooltip } = node.attrs as FileFieldAttributes;
  const [isDraggedOver, setIsDraggedOver] = useState(false);
  // A count and not a flag, since files can be dropped while others upload. Two drops make it 2,
  // the first to end leaves 1, and the field stays busy until it is 0.
  const [uploads, setUploads] = useState(0);
  const canvasApi = getEditorCanvasApi(editor);
  // Rights can change while the node stays the same, and then no new prop would cause a redraw.
  // The event does.
  const mayChange = useSyncExternalStore(
    (redraw) => {
      editor.on("canvasRightsChange", redraw);
      return () => void editor.off("canvasRightsChange", redraw);
    },
    () => offersChange(editor, node),
  );

  const upload = async (files: readonly File[]) => {
    setUploads((count) => count + 1);
    // Failed uploads are caught and reported in there, so the count goes down after them too.
    await uploadFilesToField(editor, files, getPos, singleFile);
    setUploads((count) => count - 1);
  };
  // The event is kept even where nothing may be changed, as the browser would act on the drop
  // otherwise.
  const onDrop = (event: DragEvent) => {
    keepEvent(event);
    setIsDraggedOver(false);
    // Copied at once, because the browser empties the drag's data when the event is over.
    const files = [...event.dataTransfer.files];
    // Dragged text brings no files and is ignored. A full single-file field has no add button but
    // still takes a drop, which replaces its file.
    if (mayChange && files.length > 0) void upload(files);
  };

  return (
    <NodeViewWrapper
      contentEditable={false}
      data-editor-tooltip={tooltip ?? undefined}
      aria-busy={uploads > 0 || undefined}
      className={cn(
        fileField.name,
        "flex w-full flex-col items-start gap-2 rounded-md",
        !mayChange && "readonly",
        isDraggedOver && "drag-over",
        uploads > 0 && "uploading",
        className,
      )}
      onDragEnter={keepEvent}
      onDragOver={(event: DragEvent) => {
        // A drop is only delivered where the default of this event has been prevented.
        keepEvent(event);
        if (mayChange) setIsDraggedOver(true);
      }}
      onDragLeave={(event: DragEvent) => {
        keepEvent(event);
        // Moving onto a card inside the field also fires this event. `relatedTarget` is what the
        // pointer enters: the highlight stays while that is within the field, and goes when it is
        // outside or null, as on leaving the window.
        if (!event.currentTarget.contains(event.relatedTarget as Node | null)) setIsDraggedOver(false);
      }}
      onDrop={onDrop}
    >
      {value.length > 0 && (
        <div className="flex flex-wrap gap-2">
          {value.map((file, index) => (
            <FieldFile
              key={file.id}
              file={file}
              canvasApi={canvasApi}
              onRemove={mayChange ? () => removeFileFromField(editor, getPos, index) : undefined}
            />
          ))}
        </div>
      )}
      {mayChange && (!singleFile || value.length === 0) && (
        <Button
          variant="outline"
          size="xs"
          data-file-add
          disabled={uploads > 0}
          onClick={(event) => {
            keepEvent(event);
            openFilePicker(!singleFile, (files) => void upload(files));
          }}
        >
          <Icon
            name={uploads > 0 ? "IconLoader" : "IconPaperclip"}
            size={14}
            className={cn(uploads > 0 && "animate-spin")}
          />
          {singleFile ? "Add file" : "Add files"}
        </Button>
      )}
    </NodeViewWrapper>
  );
}

interface FieldFileProps {
  readonly file: ActionItemFile;
  readonly canvasApi: CanvasApi | undefined;
  readonly onRemove: (() => void) | undefined;
}

/**
 * Passes no `onNavigate`, so the name can't be pressed. Without a picture address the card falls
 * back to the icon of the file's type.
 */
function FieldFile({ file, canvasApi, onRemove }: FieldFileProps) {
  const { id, title, content_type } = file;
  const picture = pictureAddressOf(file, canvasApi);
  return (
    <FileCard
      label={title}
      size="compact"
      icon={fileTypeIcon(content_type, title)}
      image={picture ? { src: picture, alt: title } : undefined}
      onDownload={() => void downloadFieldFile({ fileId: id, filename: title, canvasApi })}
      menu={
        onRemove && (
          <Button
            variant="ghost"
            size="iconXs"
            data-file-remove
            aria-label={`Remove ${title}`}
            onClick={(event) => {
              keepEvent(event);
              onRemove();
            }}
          >
            <Icon name="IconTrashCan" size={14} />
          </Button>
        )
      }
    />
  );
}

/** Without it the browser would open a dropped file in place of the page. */
function keepEvent(event: DragEvent | MouseEvent): void {
  event.preventDefault();
  event.stopPropagation();
}
