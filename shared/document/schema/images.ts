import { Node } from "@tiptap/core";
import { Image } from "@tiptap/extension-image";

export const image = Image.configure({ resize: { enabled: true, alwaysPreserveAspectRatio: true } });

/**
 * Holds an image's place while it uploads. Others in the document meet it too, so that every editor knows it; they see
 * nothing of it.
 */
export const imageUploadPlaceholder = Node.create({
  name: "imageUploadPlaceholder",
  group: "block",
  atom: true,
  selectable: false,
  addAttributes: () => ({
    uploadId: { default: null, rendered: false },
    /** The window that uploads it, by its id in the shared document. */
    uploaderId: { default: null, rendered: false },
  }),
  renderHTML: () => ["div", { "data-type": "image-upload" }],
});
