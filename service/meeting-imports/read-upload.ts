/*
 * Turns the raw body of an import form into the details of a run and the notes of its file, the
 * two things that `startImport` takes.
 */
import type { MeetingImportRun } from "@/api/types";
import { ServiceError } from "../contract/service-error";
import { readForm } from "../gateway/read-form";
import { importSurface } from "./providers";
import { type ReadNotes, readNotes } from "./read-notes";

export interface ReadUpload {
  readonly run: Pick<MeetingImportRun, "provider_id" | "surface_kind" | "file_name">;
  readonly read: ReadNotes;
}

/** What the form of an import sends, as its bytes and their type. */
export async function readUpload(body: Uint8Array<ArrayBuffer>, type: string): Promise<ReadUpload> {
  // The type has to come along unchanged, since for a multipart form it names the boundary between
  // the parts.
  const form = await readForm(new Response(body, { headers: { "content-type": type } }));
  const [provider_id, surface_id, file] = ["provider_id", "surface_id", "file"].map((name) => form.get(name));
  // A missing field is null and a text sent as `file` is a string, so both are refused here.
  if (typeof provider_id !== "string" || typeof surface_id !== "string" || !(file instanceof File)) {
    throw new ServiceError(422, "Choose a file to import");
  }
  // Checked before the file is read, because `readNotes` needs the surface to know which
  // extensions it may take.
  const surface = importSurface(provider_id, surface_id, "file_upload");
  const read = await readNotes(surface, file.name, Buffer.from(await file.arrayBuffer()));
  return { run: { provider_id, surface_kind: surface.kind, file_name: file.name }, read };
}
