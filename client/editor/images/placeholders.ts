/*
 * Walks a document for upload places; the positions hold for that document only and must be looked
 * up again after a change.
 */
import type { Node } from "@tiptap/pm/model";

interface PlacedPlaceholder {
  readonly position: number;
  readonly uploadId: string;
  readonly uploaderId: number | null;
}

/** The places that pictures hold while they upload, in this window or in others. */
export function placeholdersIn(doc: Node): PlacedPlaceholder[] {
  const found: PlacedPlaceholder[] = [];
  doc.descendants((node, position) => {
    if (node.type.name === "imageUploadPlaceholder") {
      const { uploadId, uploaderId } = node.attrs;
      found.push({ position, uploadId, uploaderId });
    }
    return !node.isTextblock;
  });
  return found;
}

/**
 * Position 0 is a valid answer, so callers compare with null instead of testing for truth.
 */
export function findPlaceholder(doc: Node, uploadId: string): number | null {
  return placeholdersIn(doc).find((placeholder) => placeholder.uploadId === uploadId)?.position ?? null;
}
