import { guessContentType } from "@/shared/files/content-type";
import { newFile, storeFile } from "../files/files";
import type { Turn } from "./turn";

/** Puts a file into the chat that the assistant has made, or a picture that it shows there. */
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
  turn.report({ type, file_id, filename, content_type, size, action: "created", author, file_created_at });
}
