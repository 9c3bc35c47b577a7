import type { CollaborationDocument } from "@/shared/collaboration/document-name";

/** Under this key lies a document: its state at some time, then every edit since. */
export function journalKey({ canvasId, isActionItems, actionItemId = "" }: CollaborationDocument): string {
  return `${canvasJournals(canvasId)}${isActionItems ? `action-items:${actionItemId}` : "content"}`;
}

/** The canvas whose text lies under a key. */
export function canvasOfText(key: string): string | undefined {
  return /^document:([^:]+):content$/.exec(key)?.[1];
}

/** So begin the keys of all that belongs to a canvas's documents. */
export function canvasJournals(canvasId: string): string {
  return `document:${canvasId}:`;
}
