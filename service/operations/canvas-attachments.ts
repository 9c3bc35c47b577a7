import { createId } from "@/shared/identifiers";
import { notFound } from "../contract/service-error";
import { canvasAttachments as attachmentsIn, canvasAttachmentAnswer } from "../records/canvas-attachments";
import { canvasFor } from "../rights/canvases-and-folders";
import { fileFor } from "../rights/files";
import { operations } from "./operations";

export const canvasAttachments = operations({
  createCanvasAttachment({ user, path, body, store, service }) {
    const canvas = canvasFor(store, user, path.canvas_id, "editor");
    const file = fileFor(store, user, body.file_id);
    const now = new Date(service.clock.now()).toISOString();
    const attachment = attachmentsIn(store).put({
      id: createId("attachment"),
      canvas_id: canvas.id,
      file_id: file.id,
      name: body.name,
      author_id: user.id,
      version: 1,
      created_at: now,
      updated_at: now,
    });
    return { data: canvasAttachmentAnswer(service, attachment) };
  },

  deleteCanvasAttachment({ user, path, store }) {
    const canvas = canvasFor(store, user, path.canvas_id, "editor");
    const attachment = attachmentsIn(store).get(path.canvas_attachment_id);
    if (attachment?.canvas_id !== canvas.id) throw notFound("Attachment");
    attachmentsIn(store).remove(attachment.id);
    return { data: null };
  },
});
