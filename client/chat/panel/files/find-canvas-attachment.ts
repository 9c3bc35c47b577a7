import type { Canvas, CanvasAttachment, FileRecord } from "@/api/types";

interface SoughtFile {
  readonly file: FileRecord | null | undefined;
  readonly canvasAttachments: readonly CanvasAttachment[];
  /** Whom a displayed file belonged to: no other attachment stands for it, not even of the same file. */
  readonly preferredCanvasAttachmentId?: string | null | undefined;
}

/** The attachment of the canvas that a file of its chat is. */
export function findCanvasAttachment({
  file,
  canvasAttachments,
  preferredCanvasAttachmentId: preferredId,
}: SoughtFile): CanvasAttachment | undefined {
  if (!file) return undefined;
  return canvasAttachments.find(
    ({ id, data }) => data?.type === "file" && (preferredId ? id === preferredId : data.file?.id === file.id),
  );
}

/** Whoever has only the canvas's link sees nothing of what is attached to it. */
export function canvasAttachmentsOf({ type, attachments }: Canvas): readonly CanvasAttachment[] {
  return type === "detailed" ? (attachments ?? []) : [];
}
