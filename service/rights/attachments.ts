import type { PermissionLevel } from "@/api/types";
import { forbidden, notFound } from "../contract/service-error";
import { type CanvasAttachmentRecord, canvasAttachments } from "../records/canvas-attachments";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { canvasFor } from "./canvases-and-folders";
import { isMember } from "./levels";

/** The canvas, if the person may do that much with what stands beside its text. Whoever has only its link may not. */
export function libraryFor(
  store: Store,
  person: Person,
  canvasId: string,
  needed: PermissionLevel,
): CanvasRecord {
  const canvas = canvasFor(store, person, canvasId, needed);
  if (!isMember(store, person, canvas)) throw forbidden("This canvas's library isn't shared with you");
  return canvas;
}

/** The attachment, if it is one of the canvas's and the person may do that much there. */
export function attachmentFor(
  store: Store,
  person: Person,
  { canvas_id, canvas_attachment_id }: { canvas_id: string; canvas_attachment_id: string },
  needed: PermissionLevel,
): CanvasAttachmentRecord {
  const canvas = libraryFor(store, person, canvas_id, needed);
  const attachment = canvasAttachments(store).get(canvas_attachment_id);
  if (attachment?.canvas_id !== canvas.id) throw notFound("Attachment");
  return attachment;
}
