import { Node } from "@tiptap/core";
import { Image } from "@tiptap/extension-image";

export const image = Image.configure({ resize: { enabled: true, alwaysPreserveAspectRatio: true } });

/** Holds an image's place while it uploads. Others in the document meet it too, so that every editor knows it. */
export const imageUploadPlaceholder = Node.create({
  name: "imageUploadPlaceholder",
  group: "block",
  atom: true,
  selectable: false,
  addAttributes: () => ({
    uploadId: { default: null, rendered: false },
    progress: { default: 0, rendered: false },
    previewUrl: { default: null, rendered: false },
    width: { default: null, rendered: false },
    height: { default: null, rendered: false },
  }),
  renderHTML: () => ["div", { "data-type": "image-upload" }],
});
