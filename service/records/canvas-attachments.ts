import type { CanvasAttachment } from "@/api/types";
import type { ServiceContext } from "../context";
import { fileAnswer, files } from "../files/files";
import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";
import { fullName, people } from "./people";

/** A stored file that somebody put beside the text of a canvas. */
export interface CanvasAttachmentRecord extends StoredRecord {
  readonly canvas_id: string;
  readonly file_id: string;
  readonly name: string;
  readonly author_id: string;
  readonly version: number;
  readonly created_at: string;
  readonly updated_at: string;
}

export const canvasAttachments = collection<CanvasAttachmentRecord>("canvas-attachments");

export const attachmentsOf = lookup(canvasAttachments, ({ canvas_id }) => canvas_id);

/** Wherever a file is attached. */
export const attachmentsWith = lookup(canvasAttachments, ({ file_id }) => file_id);

export function canvasAttachmentAnswer(
  service: ServiceContext,
  attachment: CanvasAttachmentRecord,
): CanvasAttachment {
  const { id, file_id, name, author_id, version, created_at, updated_at } = attachment;
  const file = files(service.store).get(file_id);
  const author = people(service.store).get(author_id);
  return {
    id,
    name,
    version,
    created_at,
    updated_at,
    data: file ? { type: "file", file: fileAnswer(service, file) } : null,
    author: author ? { name: fullName(author) } : null,
  };
}
