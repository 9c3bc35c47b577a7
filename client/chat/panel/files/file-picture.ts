import type { FileRecord } from "@/api/types";
import { fileKind } from "@/client/previews/files/file-kind";
import { getLocalFileUrl } from "@/client/previews/files/stored-files";

/** The addresses of a file's picture, small and in full. */
export interface FilePicture {
  readonly src: string;
  /** The picture in full size. */
  readonly largeSrc?: string | undefined;
  /** An address that doesn't expire, for as long as somebody is signed in. */
  readonly lastingSrc: string;
  readonly alt: string;
}

/** The picture of a file; nothing for other files, and for pictures that browsers can't draw. */
export function filePicture(file: FileRecord | null | undefined): FilePicture | undefined {
  if (!file || fileKind(file) !== "image") return undefined;
  const { image_sizes: sizes, signed_url: full, filename } = file;
  const src = sizes?.medium ?? full;
  if (!src) return undefined;
  return {
    src,
    largeSrc: full ?? sizes?.large ?? undefined,
    lastingSrc: getLocalFileUrl(file.id),
    alt: filename || "File",
  };
}

export function isVideo({ content_type: contentType }: Pick<FileRecord, "content_type">): boolean {
  return contentType?.startsWith("video/") ?? false;
}
