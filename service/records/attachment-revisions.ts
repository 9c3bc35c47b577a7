import type { AttachmentRevision } from "@/api/types";
import type { ServiceContext } from "../context";
import { fileAnswer, files } from "../files/files";
import { growingCollection } from "../store/growing-collection";
import type { Store, StoredRecord } from "../store/store";
import { type CanvasAttachmentRecord, canvasAttachments, type RevisionSource } from "./canvas-attachments";
import { people, userAnswer } from "./people";

/** A version of an attached file. */
export interface AttachmentRevisionRecord extends StoredRecord {
  readonly canvas_id: string;
  readonly attachment_id: string;
  readonly version: number;
  readonly file_id: string;
  readonly name: string;
  readonly author_id: string;
  readonly source: RevisionSource;
  readonly created_at: string;
}

/** Those that a newer one has replaced. The current version is the attachment itself. */
export const attachmentRevisions = growingCollection<AttachmentRevisionRecord>("attachment-revisions", {
  by: ["canvas_id", "attachment_id", "file_id"],
});

const replacedRevisions = (store: Store, attachmentId: string) =>
  attachmentRevisions(store).listBy("attachment_id", attachmentId);

/** Wherever a file is an older version. */
export const revisionsWith = (store: Store, fileId: string) =>
  attachmentRevisions(store).listBy("file_id", fileId);

/** All versions of an attached file, newest first. None of what is no file. */
export function revisionsOf(
  store: Store,
  attachment: CanvasAttachmentRecord,
): readonly AttachmentRevisionRecord[] {
  const current = currentRevision(attachment);
  return current ? [current, ...replacedRevisions(store, attachment.id).toReversed()] : [];
}

/** It keeps its id when it is replaced: windows that list it name it by that. */
function currentRevision(attachment: CanvasAttachmentRecord): AttachmentRevisionRecord | undefined {
  const { id, canvas_id, version, file_id, name, author_id, source = "user", updated_at } = attachment;
  if (!file_id) return undefined;
  const revision = { canvas_id, version, file_id, name, author_id, source, created_at: updated_at };
  return { id: `${id}_v${version}`, attachment_id: id, ...revision };
}

type NewRevision = Pick<AttachmentRevisionRecord, "file_id" | "name" | "author_id" | "source" | "created_at">;

/** Puts a file in the place of the attached one, which stays as an older version. */
export function addRevision(
  store: Store,
  attachment: CanvasAttachmentRecord,
  { created_at, ...revision }: NewRevision,
): CanvasAttachmentRecord {
  return store.transaction(() => {
    const replaced = currentRevision(attachment);
    if (replaced) attachmentRevisions(store).put(replaced);
    const version = attachment.version + 1;
    return canvasAttachments(store).put({ ...attachment, ...revision, version, updated_at: created_at });
  });
}

/** Takes something from its canvas, with its older versions. */
export function removeAttachment(store: Store, { id }: CanvasAttachmentRecord): void {
  store.transaction(() => {
    for (const revision of replacedRevisions(store, id)) attachmentRevisions(store).remove(revision.id);
    canvasAttachments(store).remove(id);
  });
}

export function revisionAnswer(
  service: ServiceContext,
  revision: AttachmentRevisionRecord,
): AttachmentRevision {
  const { id, version, created_at, source, author_id, name, file_id } = revision;
  const author = people(service.store).get(author_id);
  const file = files(service.store).get(file_id);
  return {
    id,
    version,
    created_at,
    source,
    name,
    ...(author && { author: userAnswer(service, author) }),
    file: file ? fileAnswer(service, file) : { id: file_id, filename: name },
  };
}
