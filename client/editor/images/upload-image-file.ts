import type { Editor } from "@tiptap/core";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { providerOf } from "@/client/editor/collaboration/caretaker";
import { fillPlace } from "./fill-place";
import { findPlaceholder } from "./placeholders";
import { shownImageAddress } from "./stored-image";

/** Stores a picture and answers the address by which documents name it. */
export type UploadImage = (file: File, onProgress: (percent: number) => void) => Promise<string>;

/** Uploads a picture and puts it where its placeholder stands by then. */
export async function uploadImageFile(
  editor: Editor,
  file: File,
  uploadImage: UploadImage,
  uploadId: string,
): Promise<void> {
  const document = providerOf(editor)?.document;
  const uploads = editor.storage.imageUpload.running;
  const tell = (message: string, error: unknown) => getEditorCanvasApi(editor)?.api.onError(message, error);
  try {
    const src = await uploadImage(file, (percent) => uploads.update(uploadId, percent));
    // The preview stays until the picture itself can take its place at once.
    await loaded(shownImageAddress(src));
    if (editor.isDestroyed && document && fillPlace(document, uploadId, src)) return;
    const position = editor.isDestroyed ? null : findPlaceholder(editor.state.doc, uploadId);
    const picture = editor.schema.nodes.image?.create({ src });
    if (position === null) {
      const cause = new Error(`Placeholder node with uploadId ${uploadId} not found.`);
      tell(
        "Failed to upload image. Please try again.",
        new Error("Could not find placeholder node to replace with image.", { cause }),
      );
    } else if (picture) {
      editor.view.dispatch(editor.state.tr.insert(position, picture));
      // By itself: who takes the picture back would else bring its place back.
      editor.commands.removeImageUploadPlaceholder(uploadId);
    }
  } catch (error) {
    tell(
      "There was an error uploading the image. Please try again.",
      error instanceof Error ? error : new Error("Unknown while uploading image error", { cause: error }),
    );
    if (!editor.isDestroyed) editor.commands.removeImageUploadPlaceholder(uploadId);
    else if (document) fillPlace(document, uploadId);
  } finally {
    uploads.end(uploadId);
  }
}

async function loaded(address: string): Promise<void> {
  const picture = new Image();
  picture.src = address;
  await picture.decode();
}
