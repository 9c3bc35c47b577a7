import type { FolderResource, ResourceUrlType } from "@/api/types";
import type { ServiceContext } from "../context";
import { fileAnswer, files } from "../files/files";
import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";

/** A link or a file that belongs to a folder. */
export interface FolderResourceRecord extends StoredRecord {
  readonly folder_id: string;
  readonly name: string;
  readonly data:
    | { readonly type: "url"; readonly url: string; readonly url_type: ResourceUrlType }
    | { readonly type: "file"; readonly file_id: string };
}

export const folderResources = collection<FolderResourceRecord>("folder-resources");

/** In the order in which they were added. */
export const resourcesOf = lookup(folderResources, ({ folder_id }) => folder_id);

/** Nothing for a file that its owner has deleted. */
export function folderResourceAnswer(
  service: ServiceContext,
  { id, name, data }: FolderResourceRecord,
): FolderResource | undefined {
  if (data.type === "url") return { id, name, data };
  const file = files(service.store).get(data.file_id);
  return file && { id, name, data: { type: "file", file: fileAnswer(service, file) } };
}
