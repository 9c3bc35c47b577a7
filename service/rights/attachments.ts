import type { PermissionLevel } from "@/api/types";
import { notFound } from "../contract/service-error";
import { type CanvasAttachmentRecord, canvasAttachments } from "../records/canvas-attachments";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { memberCanvasFor } from "./canvases-and-folders";

/** The attachment, if it is one of the canvas's and the person may do that much there. */
export function attachmentFor(
  store: Store,
  person: Person,
  { canvas_id, canvas_attachment_id }: { canvas_id: string; canvas_attachment_id: string },
  needed: PermissionLevel,
): CanvasAttachmentRecord {
  const canvas = memberCanvasFor(store, person, canvas_id, needed, "library");
  const attachment = canvasAttachments(store).get(canvas_attachment_id);
  if (attachment?.canvas_id !== canvas.id) throw notFound("Attachment");
  return attachment;
}
