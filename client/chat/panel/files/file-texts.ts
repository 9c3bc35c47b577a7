import { DateTime } from "luxon";
import type { FileRecord } from "@/api/types";
import { formatBytes } from "@/client/core/format/format-bytes";
import { formatShortDate } from "@/client/core/format/format-dates";
import { fileTypeLabel } from "@/client/kit/icons/file-type-label";

type File = Pick<FileRecord, "filename" | "content_type" | "size">;

/** "Spreadsheet · 1.2 KB", and when it was last changed where it stands beside the canvas's text. */
export function fileLine(file: File, updatedAt?: string, now = DateTime.now()): string {
  const { filename, content_type: contentType, size } = file;
  const parts = [
    fileTypeLabel(contentType, filename),
    formatBytes(size),
    updatedAt && formatShortDate(updatedAt, now),
  ];
  return parts.filter(Boolean).join(" · ");
}

/** Says which of a chat's many files an action is about: "teams.csv: Preview file". */
export function fileActionLabel(filename: string, action: string): string {
  return `${filename}: ${action}`;
}
