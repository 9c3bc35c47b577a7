import { uploadServiceFile } from "@/client/core/api/upload";
import { env } from "@/shared/env/page-env";

/** Documents name their stored pictures without the service's own address, which may change. */
const STORED_FILES = "/api/files/";

/** Uploads a picture of a document, and answers the address by which documents name it. */
export async function uploadDocumentImage(
  file: File,
  onProgress?: (percent: number) => void,
): Promise<string> {
  const { id } = await uploadServiceFile(file, { source: "canvas", ...(onProgress && { onProgress }) });
  return `${STORED_FILES}${id}/view`;
}

/** The address from which this window loads a picture of a document. */
export function shownImageAddress(address: string): string {
  return address.startsWith(STORED_FILES) ? env.KORVEL_API_BASE_URL + address.slice("/api".length) : address;
}

/** The address that documents keep of a picture, for one that was copied with the window's own. */
export function writtenImageAddress(address: string): string {
  const shownFiles = `${env.KORVEL_API_BASE_URL}/files/`;
  return address.startsWith(shownFiles) ? STORED_FILES + address.slice(shownFiles.length) : address;
}
