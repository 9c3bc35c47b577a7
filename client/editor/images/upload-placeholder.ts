import { imageUploadPlaceholder } from "@/shared/document/schema/images";

/** Shows a picture that this editor uploads, and how far it is. Those of others are seen once they are there. */
export const uploadPlaceholder = imageUploadPlaceholder.extend({
  addNodeView() {
    const { editor } = this;
    return ({ node: { attrs } }) => {
      const dom = document.createElement("div");
      dom.contentEditable = "false";
      const running = editor.storage.imageUpload?.running;
      const upload = running?.get(attrs.uploadId);
      if (!running || !upload) {
        dom.hidden = true;
        return { dom };
      }
      dom.className = "image-upload";
      const picture = dom.appendChild(document.createElement("img"));
      picture.src = upload.previewUrl;
      picture.alt = "Uploading...";
      const track = dom.appendChild(document.createElement("progress"));
      track.max = 100;
      track.ariaLabel = "Uploading";
      const show = () => {
        track.value = running.get(attrs.uploadId)?.progress ?? 100;
      };
      show();
      return { dom, destroy: running.follow(show), ignoreMutation: () => true };
    };
  },
});
