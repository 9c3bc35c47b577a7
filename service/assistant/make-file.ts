import { guessContentType } from "@/shared/files/content-type";
import { newFile, type StoredFile, storeFile } from "../files/files";
import { addRevision } from "../records/attachment-revisions";
import { attachmentsOf, type CanvasAttachmentRecord } from "../records/canvas-attachments";
import type { Person } from "../records/people";
import type { Turn } from "./turn";

/**
 * Puts a file into the chat that the assistant has made, or a picture that it shows there. One that is called like a file
 * beside the canvas is its next version.
 */
export function makeFile(
  turn: Turn,
  type: "file_created" | "file_display",
  filename: string,
  bytes: Uint8Array | string,
): void {
  const { service } = turn;
  const person = turn.asker();
  if (!person) return;
  const content_type = guessContentType({ name: filename });
  const owner = { organization_id: person.organization_id, owner_id: person.id };
  const place = { ...owner, filename, content_type, size: 0 };
  const file = storeFile(service, { ...newFile(service, place), source: "assistant" }, bytes);
  const { id: file_id, size, created_at: file_created_at } = file;
  const author = { name: "Korvel" };
  const attachment = nextVersion(turn, person, file);
  turn.report({
    type,
    file_id,
    filename,
    content_type,
    size,
    author,
    file_created_at,
    action: attachment ? "updated" : "created",
    ...(attachment && {
      canvas_attachment_id: attachment.id,
      canvas_attachment_version: attachment.version,
    }),
  });
}

/** Undefined if the canvas has no file of that name, or not everybody who asks may change it. */
function nextVersion(
  { service: { store, clock }, chat, mayWrite }: Turn,
  { id: author_id }: Person,
  { id: file_id, filename: name }: StoredFile,
): CanvasAttachmentRecord | undefined {
  const attached = attachmentsOf(store, chat().canvas_id).findLast(
    (attachment) => attachment.file_id !== null && attachment.name === name,
  );
  if (!attached || !mayWrite()) return undefined;
  const revision = { file_id, name, author_id, source: "assistant", created_at: clock.iso() } as const;
  return addRevision(store, attached, revision);
}
