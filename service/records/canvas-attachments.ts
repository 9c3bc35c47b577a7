import type { CanvasAttachment, CanvasAttachmentData } from "@/api/types";
import type { ServiceContext } from "../context";
import { fileAnswer, files } from "../files/files";
import { growingCollection } from "../store/growing-collection";
import type { Store, StoredRecord } from "../store/store";
import { fullName, people } from "./people";

/** A stored file, or another thing, that somebody put beside the text of a canvas. */
export interface CanvasAttachmentRecord extends StoredRecord {
  readonly canvas_id: string;
  /** Null for an app or something that lies outside: then `thing` tells what it is. */
  readonly file_id: string | null;
  readonly thing?: CanvasAttachmentData;
  /** When the pull request that it refers to is merged: sample ones know it before. */
  readonly merged_at?: string;
  readonly name: string;
  /** Who made the current version, or had it made. */
  readonly author_id: string;
  /** How the current version came to be; a person's own change unless it says otherwise. */
  readonly source?: RevisionSource;
  readonly version: number;
  readonly created_at: string;
  readonly updated_at: string;
}

/** "migration" is a file as it was before its versions were kept. */
export type RevisionSource = "user" | "assistant" | "migration";

export const canvasAttachments = growingCollection<CanvasAttachmentRecord>("canvas-attachments", {
  by: ["canvas_id", "file_id", "thing.app.id"],
});

export const attachmentsOf = (store: Store, canvasId: string) =>
  canvasAttachments(store).listBy("canvas_id", canvasId);

/** Wherever a file is attached. */
export const attachmentsWith = (store: Store, fileId: string) =>
  canvasAttachments(store).listBy("file_id", fileId);

export function canvasAttachmentAnswers(service: ServiceContext, canvasId: string): CanvasAttachment[] {
  return attachmentsOf(service.store, canvasId).map((attachment) =>
    canvasAttachmentAnswer(service, attachment),
  );
}

export function canvasAttachmentAnswer(
  service: ServiceContext,
  attachment: CanvasAttachmentRecord,
): CanvasAttachment {
  const { id, file_id, name, author_id, version, created_at, updated_at } = attachment;
  const file = file_id ? files(service.store).get(file_id) : undefined;
  const author = people(service.store).get(author_id);
  return {
    id,
    name,
    version,
    created_at,
    updated_at,
    data: file ? { type: "file", file: fileAnswer(service, file) } : attachedThing(service, attachment),
    author: author ? { name: fullName(author) } : null,
  };
}

/** What an attachment without a file refers to, as it stands now. */
export function attachedThing(
  { clock }: ServiceContext,
  { thing, merged_at }: CanvasAttachmentRecord,
): CanvasAttachmentData | null {
  if (!thing) return null;
  const reference = thing.external_reference;
  if (!reference?.data || !merged_at || Date.parse(merged_at) > clock.now()) return thing;
  return { ...thing, external_reference: { ...reference, data: { ...reference.data, state: "MERGED" } } };
}
