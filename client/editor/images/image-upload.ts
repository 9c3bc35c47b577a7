/*
 * Turns dropped or pasted picture files into placeholder nodes and starts their uploads. Each
 * upload has an id that ties the node in the document to its entry in the running uploads.
 * uploadAll sorts out the pictures, registers them, inserts the places and waits for the uploads,
 * while a caretaker plugin removes places whose uploader is gone. Transactions that put in or take
 * out places stay out of the undo history, since undoing them would bring back a place without an
 * upload.
 */
import "./images.css";
import { type Editor, Extension } from "@tiptap/core";
import { Fragment, type NodeType, type ResolvedPos, Slice } from "@tiptap/pm/model";
import { Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { dropPoint } from "@tiptap/pm/transform";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { caretaker, providerOf } from "@/client/editor/collaboration/caretaker";
import { createId } from "@/shared/identifiers";
import { imageKind } from "./image-kind";
import { findPlaceholder, placeholdersIn } from "./placeholders";
import { type RunningUploads, runningUploads } from "./running-uploads";
import { type UploadImage, uploadImageFile } from "./upload-image-file";

/** Somebody whose connection was lost for a moment comes back by then. */
const ABSENCE_MS = 10_000;

interface ImageUploadOptions {
  /**
   * With null the editor takes no pictures, but still clears away places that were left behind.
   */
  readonly uploadFile: UploadImage | null;
}

interface ImageUploadStorage {
  readonly running: RunningUploads;
}

declare module "@tiptap/core" {
  interface Commands<ReturnType> {
    imageUpload: {
      updateImageUploadProgress: (uploadId: string, percent: number) => ReturnType;
      removeImageUploadPlaceholder: (uploadId: string) => ReturnType;
    };
  }
  interface Storage {
    imageUpload: ImageUploadStorage;
  }
}

/** Takes pictures that are dropped or pasted, and shows them while they upload. */
export const imageUpload = Extension.create<ImageUploadOptions, ImageUploadStorage>({
  name: "imageUpload",
  addOptions: () => ({ uploadFile: null }),
  addStorage: () => ({ running: runningUploads }),
  addCommands() {
    const { running } = this.storage;
    return {
      updateImageUploadProgress:
        (uploadId, percent) =>
        ({ tr }) => {
          // The document doesn't change.
          tr.setMeta("preventDispatch", true);
          return running.update(uploadId, percent);
        },
      removeImageUploadPlaceholder:
        (uploadId) =>
        ({ tr }) => {
          // The place is looked up by its id at the moment of removal, since edits may have moved
          // it. A place that is gone already makes the command answer false.
          const position = findPlaceholder(tr.doc, uploadId);
          if (position === null) return false;
          tr.delete(position, position + 1).setMeta("addToHistory", false);
          return true;
        },
    };
  },
  addProseMirrorPlugins() {
    const { editor } = this;
    const { uploadFile } = this.options;
    const { running } = this.storage;
    const tidyUp = caretaker(editor, {
      key: new PluginKey("imageUploadLeftovers"),
      delayMs: ABSENCE_MS,
      tidy: () => withoutLeftovers(editor, running),
    });
    if (!uploadFile) return [tidyUp];
    return [
      tidyUp,
      new Plugin({
        key: new PluginKey("imageUpload"),
        props: {
          handleDrop(view, event, _slice, isMoved) {
            const files = [...(event.dataTransfer?.files ?? [])];
            // Content dragged within the editor, and drops without files, are left to ProseMirror.
            if (isMoved || !view.editable || files.length === 0) return false;
            // The browser would open the file in place of the page.
            event.preventDefault();
            // A drop beside the text has no position. It is then treated like a paste and goes to
            // the selection.
            const position = view.posAtCoords({ left: event.clientX, top: event.clientY })?.pos;
            void uploadAll(editor, files, uploadFile, position);
            return true;
          },
          handlePaste(view, event) {
            const files = [...(event.clipboardData?.files ?? [])];
            if (files.length === 0 || !view.editable || hasText(event.clipboardData)) return false;
            event.preventDefault();
            void uploadAll(editor, files, uploadFile);
            return true;
          },
        },
      }),
    ];
  },
});

/** Office programs put a picture of the copied text beside the text. */
function hasText(data: DataTransfer | null): boolean {
  // Only text counts: HTML that holds nothing but a picture still lets the file through.
  const { body } = new DOMParser().parseFromString(data?.getData("text/html") ?? "", "text/html");
  return body.textContent.trim() !== "";
}

/** Puts the pictures where they were dropped, or in the place of the selection. */
async function uploadAll(
  editor: Editor,
  files: readonly File[],
  uploadFile: UploadImage,
  position?: number,
): Promise<void> {
  // The kinds stand in the order of the files, so the same index joins them below. Files of other
  // types are reported and left out, and the pictures among them still go on.
  const kinds = await Promise.all(files.map(imageKind));
  const pictures = files.filter((_, index) => kinds[index]);
  if (pictures.length < files.length) {
    getEditorCanvasApi(editor)?.api.onError(
      "Only PNG, JPEG, GIF and WebP pictures can be put into the text.",
    );
  }
  // Reading the files takes time, in which the editor may have been closed.
  if (pictures.length === 0 || editor.isDestroyed) return;
  const { running } = editor.storage.imageUpload;
  const uploads = pictures.map((file) => ({ file, uploadId: createId("upload") }));
  // The uploads are registered before their places exist, because withoutLeftovers takes out any
  // place of this client that has no running upload.
  for (const { file, uploadId } of uploads) running.start(uploadId, file);
  insertPlaceholders(editor, uploads, position);
  // Whoever goes elsewhere meanwhile finds the pictures in their places.
  const provider = providerOf(editor);
  const letGo = provider?.retain().work();
  await Promise.all(uploads.map(({ file, uploadId }) => uploadImageFile(editor, file, uploadFile, uploadId)));
  letGo?.();
  provider?.release();
}

function insertPlaceholders(
  editor: Editor,
  uploads: readonly { readonly uploadId: string }[],
  position: number | undefined,
): void {
  const type = editor.schema.nodes.imageUploadPlaceholder;
  if (!type) return;
  // Marks whose upload it is, so that other clients leave the place alone while this one is
  // connected. Without a provider it is null, which withoutLeftovers compares in the same way.
  const uploaderId = providerOf(editor)?.document.clientID ?? null;
  const places = Fragment.from(uploads.map(({ uploadId }) => type.create({ uploadId, uploaderId })));
  const slice = new Slice(places, 0, 0);
  // What the pictures replace can be brought back; the places they hold can't.
  if (position === undefined && !editor.state.selection.empty) editor.commands.deleteSelection();
  // Read only now, as the deletion above has made a new state.
  const { tr, selection } = editor.state;
  // The text may have become shorter while the files were read, so a drop position is held within
  // the document. dropPoint then looks for a spot nearby where the places fit.
  const target = position === undefined ? selection.from : Math.min(position, tr.doc.content.size);
  const point = position === undefined ? target : (dropPoint(tr.doc, target, slice) ?? target);
  const besideLine = position === undefined ? placeBesideEmptyLine(selection.$from, type) : null;
  // In an empty line replaceRange could put the places in its stead, so beside such a line they
  // are inserted.
  if (besideLine === null) tr.replaceRange(point, point, slice);
  else tr.insert(besideLine, places);
  editor.view.dispatch(tr.setMeta("addToHistory", false));
  if (position === undefined) goOnBelow(editor, uploads.at(-1)?.uploadId ?? "");
}

/** An empty line stays for what is written next: below the picture, or above it where a picture can't come first. */
function placeBesideEmptyLine(caret: ResolvedPos, type: NodeType): number | null {
  // At depth 0 there is no line around the caret, and the parent that is asked for below wouldn't
  // exist.
  if (caret.depth === 0 || !caret.parent.isTextblock || caret.parent.content.size > 0) return null;
  const index = caret.index(-1);
  const around = caret.node(-1);
  // An equal start and end mean that nothing is replaced. After a paragraph "One", an empty line
  // starts at 5 with the caret at 6: the picture goes to 5, before the line, or else to 7, after
  // it.
  if (around.canReplaceWith(index, index, type)) return caret.before();
  return around.canReplaceWith(index + 1, index + 1, type) ? caret.after() : null;
}

/** Who pastes a picture at the end of a text goes on below it, in a free line. */
function goOnBelow(editor: Editor, uploadId: string): void {
  const { doc, selection } = editor.state;
  const place = findPlaceholder(doc, uploadId);
  // A caret in a line that was kept empty stays there, and so does one that already stands below
  // the picture.
  const isAbove = selection.empty && selection.from < (place ?? 0) && selection.$from.parent.content.size > 0;
  if (place === null || !isAbove) return;
  // A place has size 1. If it stands at 5, the line below starts at 6, and 7 is the first position
  // for text in it.
  const below = place + 1;
  const line = doc.resolve(below).nodeAfter;
  const isFree = line?.isTextblock && line.content.size === 0;
  if (!isFree) editor.commands.insertContentAt(below, { type: "paragraph" });
  editor.commands.setTextSelection(below + 1);
}

/** Takes out the places of pictures that nobody uploads any more. */
function withoutLeftovers(editor: Editor, running: RunningUploads): Transaction | null {
  const { tr, doc } = editor.state;
  const provider = providerOf(editor);
  // This client's own places count while their upload runs here. Those of others count while their
  // client id is among the awareness states, since their uploads can't be seen from here.
  const isUploading = ({ uploadId, uploaderId }: { uploadId: string; uploaderId: number | null }) =>
    uploaderId === (provider?.document.clientID ?? null)
      ? running.get(uploadId) !== undefined
      : uploaderId !== null && provider?.getAwarenessStates().has(uploaderId) === true;
  // Goes from the end to the beginning, so that each deletion leaves the positions still to come
  // valid. With places at 5 and 9, deleting 5 first would move the other to 8.
  for (const placeholder of placeholdersIn(doc).reverse()) {
    if (!isUploading(placeholder)) tr.delete(placeholder.position, placeholder.position + 1);
  }
  return tr.docChanged ? tr : null;
}
