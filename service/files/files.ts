import { chmodSync, mkdirSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { FileRecord } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { growingCollection } from "../store/growing-collection";
import { OWNER_ONLY, type StoredRecord } from "../store/store";
import { signedQuery, signedQueryEnds } from "./signatures";

/** A stored file. Its bytes lie beside the records, under its id. */
export interface StoredFile extends StoredRecord {
  readonly organization_id: string;
  readonly owner_id: string | null;
  readonly filename: string;
  readonly content_type: string;
  readonly size: number;
  readonly is_listed: boolean;
  readonly source: string | null;
  /** Only a confirmed file is listed or shown. */
  readonly status: "uploading" | "ready";
  readonly created_at: string;
}

export const files = growingCollection<StoredFile>("files", { by: ["status"] });

const folderOf = (dataFolder: string) => join(dataFolder, "files");

export function openFilesFolder(dataFolder: string, { fresh }: { fresh: boolean }): void {
  const folder = folderOf(dataFolder);
  if (fresh) rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true, mode: OWNER_ONLY.folder });
  // It may have been made before it was closed to others.
  chmodSync(folder, OWNER_ONLY.folder);
}

export function filesFolder({ dataFolder }: ServiceContext): string {
  return folderOf(dataFolder);
}

/** Where the bytes of a file lie. The id comes from a record, never from a request. */
export function filePath(service: ServiceContext, { id }: StoredFile): string {
  return join(filesFolder(service), id);
}

export function newFile(
  { clock }: ServiceContext,
  file: Pick<StoredFile, "organization_id" | "owner_id" | "filename" | "content_type" | "size">,
): StoredFile {
  return {
    id: createId("file"),
    ...file,
    is_listed: true,
    source: null,
    status: "uploading",
    created_at: clock.iso(),
  };
}

/** Stores a file whose bytes the service itself has made. */
export function storeFile(service: ServiceContext, file: StoredFile, bytes: Uint8Array | string): StoredFile {
  const stored: StoredFile = { ...file, size: Buffer.byteLength(bytes), status: "ready" };
  writeFileSync(filePath(service, stored), bytes);
  return files(service.store).put(stored);
}

/** Removes a stored file for good, its bytes included. */
export function removeFile(service: ServiceContext, file: StoredFile): void {
  files(service.store).remove(file.id);
  rmSync(filePath(service, file), { force: true });
}

/** Added to the address of a file that is to be saved instead of shown. */
export const SAVED = "save=true";

const addresses = new WeakMap<StoredFile, { readonly ends: number; readonly address: string }>();

/** A short-lived address of the bytes that carries its own access. */
export function fileAddress(service: ServiceContext, file: StoredFile): string {
  const ends = signedQueryEnds(service);
  const known = addresses.get(file);
  // Lists show the same portraits hundreds of times.
  if (known?.ends === ends) return known.address;
  const query = signedQuery(service, "read", file.id);
  const address = `${service.contentAddress}/files/${file.id}/${addressName(file)}?${query}`;
  addresses.set(file, { ends, address });
  return address;
}

/** Where an icon or a portrait is loaded from; null for none, and for one whose file is gone. */
export function pictureAddress(service: ServiceContext, fileId: string | null | undefined): string | null {
  const file = fileId ? files(service.store).get(fileId) : undefined;
  return file?.status === "ready" ? fileAddress(service, file) : null;
}

/** A name as addresses and headers take it: half a character, as disks allow it, has no place there. */
export function addressName({ filename }: StoredFile): string {
  return encodeURIComponent(filename.toWellFormed());
}

export function fileAnswer(service: ServiceContext, file: StoredFile): FileRecord {
  const address = file.status === "ready" ? fileAddress(service, file) : null;
  const isImage = file.content_type.startsWith("image/");
  return {
    id: file.id,
    filename: file.filename,
    filepath: null,
    content_type: file.content_type,
    size: file.size,
    signed_url: address,
    image_sizes: isImage && address ? { small: address, medium: address, large: address } : null,
    is_listed: file.is_listed,
    source: file.source,
    status: file.status,
    created_at: file.created_at,
  };
}
