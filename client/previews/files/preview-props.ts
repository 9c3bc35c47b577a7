import type { FileRecord } from "@/api/types";

/** In place with its controls and comments, or small and only to be looked at: nothing there scrolls or takes a key. */
export type PreviewMode = "viewer" | "thumbnail";

/** What the view of a stored file gets. Its bytes it fetches by the id. */
export interface PreviewProps {
  readonly fileId: string;
  readonly fileName: string;
  /** Empty for files that came without one. */
  readonly fileContentType: string;
  /** Draws what `PreviewMode` calls a thumbnail. */
  readonly thumbnail?: boolean;
}

/** What views get that need more of the record than that. */
export interface FileRecordPreviewProps {
  readonly file: FileRecord;
  /** How the file is called where it is shown. */
  readonly label: string;
}
