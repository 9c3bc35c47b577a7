/*
 * Writes a parsed skill package into the store, as a new canvas or over an existing one. Both ways
 * hand the files beside `SKILL.md` to `replaceFiles`, which makes the canvas's file attachments
 * match the package. Attachments are matched by their place in the skill's folder, so a file that
 * stays in its place keeps its attachment and gains a revision only when its bytes differ.
 */
import { readFileSync } from "node:fs";
import { guessContentType } from "@/shared/files/content-type";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { filePath, files as filesIn, newFile, type StoredFile, storeFile } from "../files/files";
import { addCanvas } from "../records/add-canvas";
import { addRevision, removeAttachment } from "../records/attachment-revisions";
import { attachmentsOf, type CanvasAttachmentRecord, canvasAttachments } from "../records/canvas-attachments";
import { type CanvasRecord, canvases } from "../records/canvases";
import type { Person } from "../records/people";
import type { SkillPackage } from "./skill-package";

/** Where a skill came from, if that is known. */
export type SkillOrigin = Pick<CanvasRecord, "external_origins" | "source_commit">;

/** Makes a canvas of the skill, which its importer then uses. */
export function addSkill(
  service: ServiceContext,
  person: Person,
  { name, content, files }: SkillPackage,
  origin: SkillOrigin = {},
): CanvasRecord {
  return service.store.transaction(() => {
    const skill = { canvas_type: "skill", title: name, content, installed_by: [person.id] } as const;
    // The canvas comes before its files, because attachments are stored with its id.
    const added = addCanvas(service, person, { ...skill, ...origin });
    replaceFiles(service, person, added.id, files);
    return added;
  });
}

/** Puts the package in the place of all that the skill's canvas says and holds, also of what people changed or added. */
export function replaceSkill(
  service: ServiceContext,
  person: Person,
  { id }: CanvasRecord,
  { name, content, files }: SkillPackage,
  source_commit: string,
): void {
  service.editCanvas(id, content, person.id);
  service.store.transaction(() => {
    replaceFiles(service, person, id, files);
    const updated_at = service.clock.iso();
    // `syncStatus` compares this commit with the folder's, so it must be the commit that the
    // package was read from. Otherwise an update would be offered wrongly, or not at all.
    canvases(service.store).patch(id, { title: name, source_commit, updated_at });
  });
}

function replaceFiles(
  service: ServiceContext,
  person: Person,
  canvas_id: string,
  files: SkillPackage["files"],
): void {
  const { store, clock } = service;
  const created_at = clock.iso();
  // The attachments that stay, by name; the second loop decides whether they need a revision.
  const earlier = new Map<string, CanvasAttachmentRecord>();
  for (const attachment of attachmentsOf(store, canvas_id)) {
    // What is no file can't have come with the skill.
    if (!attachment.file_id) continue;
    if (files.has(attachment.name)) earlier.set(attachment.name, attachment);
    else removeAttachment(store, attachment);
  }
  for (const [name, bytes] of files) {
    const attachment = earlier.get(name);
    // Equal bytes leave the attachment alone, so replacing a skill with the same package adds no
    // revisions.
    if (attachment && holds(service, attachment, bytes)) continue;
    const { id: file_id } = storeSkillFile(service, person, name, bytes);
    const version = { name, file_id, author_id: person.id };
    // A changed file continues the history of its attachment, while a new one starts at version 1.
    if (attachment) addRevision(store, attachment, { ...version, source: "user", created_at });
    else {
      const times = { created_at, updated_at: created_at };
      canvasAttachments(store).put({
        id: createId("attachment"),
        canvas_id,
        ...version,
        version: 1,
        ...times,
      });
    }
  }
}

function holds(service: ServiceContext, { file_id }: CanvasAttachmentRecord, bytes: Uint8Array): boolean {
  const file = file_id ? filesIn(service.store).get(file_id) : undefined;
  // A missing file has no size and so never equals a length, which also keeps `readFileSync` from
  // being reached without one. Comparing sizes first spares reading files that differ in length.
  // The read is synchronous because it happens inside the callback of a transaction, which doesn't
  // await anything.
  return file?.size === bytes.length && readFileSync(filePath(service, file)).equals(bytes);
}

function storeSkillFile(
  service: ServiceContext,
  { id, organization_id }: Person,
  place: string,
  bytes: Uint8Array,
): StoredFile {
  // "scripts/run.py" becomes "run.py". Without a slash `lastIndexOf` gives -1, and the slice from
  // 0 keeps the whole name. The attachment itself is still named by the full place.
  const filename = place.slice(place.lastIndexOf("/") + 1);
  const content_type = guessContentType({ name: filename });
  const file = { organization_id, owner_id: id, filename, content_type, size: bytes.length };
  return storeFile(service, newFile(service, file), bytes);
}
