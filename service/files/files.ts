import { mkdirSync } from "node:fs";
import { join } from "node:path";
import type { FileRecord } from "@/api/types";
import type { ServiceContext } from "../context";
import { collection, type StoredRecord } from "../store/store";
import { sign, steadyExpiry } from "./signatures";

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

export const files = collection<StoredFile>("files");

/** Where the bytes of a file lie. Ids are made by the service, never taken from a request without a record. */
export function filePath(service: Pick<ServiceContext, "dataFolder">, id: string): string {
  const folder = join(service.dataFolder, "files");
  mkdirSync(folder, { recursive: true });
  return join(folder, id);
}

export function fileAddress(service: ServiceContext, file: StoredFile): string {
  const expires = steadyExpiry(service.clock.now());
  const signature = sign(service.store, "read", file.id, expires);
  const name = encodeURIComponent(file.filename);
  return `${service.contentAddress}/files/${file.id}/${name}?expires=${expires}&signature=${signature}`;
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
