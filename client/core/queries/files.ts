import { apiQueryOptions } from "@/client/core/api/queries";

/** The record of a stored file. */
export function fileQueryOptions(fileId: string) {
  return apiQueryOptions("get", "/files/{file_id}", { params: { path: { file_id: fileId } } });
}
