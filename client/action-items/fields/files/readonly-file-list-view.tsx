/*
 * Draws a list of files that can be looked at and saved but not changed. A file's content comes
 * either from the node itself, as `inlineContent`, or from the service under its `fileId`.
 * ShownFile decides by whether `inlineContent` is null, and does so alike for the picture and the
 * download. A press on the name saves the file, just as the download button does.
 */
import { type NodeViewProps, NodeViewWrapper, ReactNodeViewRenderer } from "@tiptap/react";
import { useEffect, useState } from "react";
import { formatBytes } from "@/client/core/format/format-bytes";
import { type CanvasApi, getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { cn } from "@/client/kit/cn";
import { fileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { fileField } from "@/shared/document/schema/action-items/field-nodes";
import {
  type ListedFile,
  type ReadonlyFileListAttributes,
  readonlyFileList,
} from "@/shared/document/schema/action-items/file-list-node";
import { FileCard } from "./file-card";
import { downloadFieldFile, pictureAddressOf, saveText } from "./file-operations";

export const readonlyFileListView = readonlyFileList.extend({
  // Every event stays with React, since nothing in the list is for the editor to handle.
  addNodeView: () => ReactNodeViewRenderer(FileList, { stopEvent: () => true }),
});

/** Files that a proposed change shows and doesn't let people change. */
function FileList({ node, editor }: NodeViewProps) {
  const { className, files } = node.attrs as ReadonlyFileListAttributes;
  return (
    <NodeViewWrapper
      contentEditable={false}
      className={cn(fileField.name, readonlyFileList.name, "flex flex-wrap gap-2", className)}
    >
      {files.map((file, index) => (
        <ShownFile
          // biome-ignore lint/suspicious/noArrayIndexKey: two files may have one name, and the list never changes.
          key={`${file.fileId ?? file.label} ${index}`}
          file={file}
          canvasApi={getEditorCanvasApi(editor)}
        />
      ))}
    </NodeViewWrapper>
  );
}

interface ShownFileProps {
  readonly file: ListedFile;
  readonly canvasApi: CanvasApi | undefined;
}

function ShownFile({ file, canvasApi }: ShownFileProps) {
  const { label, fileId, inlineContent, contentType, size } = file;
  // Called for stored files too, as hooks must run in the same order at each render. It gives
  // undefined for them.
  const inlinePicture = useInlinePicture(file);
  const picture =
    inlineContent === null
      ? pictureAddressOf(
          { id: fileId ?? "", title: label, ...(contentType && { content_type: contentType }) },
          canvasApi,
        )
      : inlinePicture;
  const download = () => {
    // "examples/short.md" has its last slash at 8, so the name starts at 9: "short.md". Without a
    // slash, -1 + 1 gives 0 and the whole label stays.
    const filename = label.slice(label.lastIndexOf("/") + 1);
    if (inlineContent === null) {
      void downloadFieldFile({ fileId: fileId ?? undefined, filename, canvasApi });
    } else {
      saveText(inlineContent, filename, contentType);
    }
  };
  return (
    <FileCard
      className="zr_file_preview"
      size="compact"
      label={label}
      sublabel={formatBytes(size) || undefined}
      icon={fileTypeIcon(contentType, label)}
      image={picture ? { src: picture, alt: label } : undefined}
      onNavigate={download}
      onDownload={download}
    />
  );
}

/** An address for a picture that the change carries as a text. */
function useInlinePicture({ inlineContent, contentType }: ListedFile): string | undefined {
  // Undefined until the effect has run, so the card first shows its icon and then the picture.
  const [address, setAddress] = useState<string>();
  useEffect(() => {
    if (inlineContent === null || !contentType?.startsWith("image/")) return;
    const made = URL.createObjectURL(new Blob([inlineContent], { type: contentType }));
    setAddress(made);
    // Runs when the text or type changes and when the card goes. Without revoking, the browser
    // would hold each blob as long as the page lives. Clearing the address keeps the card from
    // pointing at a revoked one.
    return () => {
      URL.revokeObjectURL(made);
      setAddress(undefined);
    };
  }, [inlineContent, contentType]);
  return address;
}
