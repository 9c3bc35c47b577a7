import type { CollaborationDocumentName } from "@/api/types";
import { parseRecord } from "@/shared/plain-values";

/** One shared document: a canvas's content, all of its action items, or a single one of them. */
export interface CollaborationDocument {
  readonly orgId: string;
  readonly canvasId: string;
  readonly isActionItems: boolean;
  /** The proposed change that the document holds, if it has one of its own; only with `isActionItems`. */
  readonly actionItemId?: string;
}

interface NameParts extends Omit<CollaborationDocument, "actionItemId"> {
  readonly actionItemId?: string | null | undefined;
}

/** The name under which pages and service know a shared document. The order of its keys is part of it. */
export function buildCollaborationDocumentName(parts: NameParts): string {
  const { orgId, canvasId, isActionItems, actionItemId } = parts;
  const name: CollaborationDocumentName = { orgId, memoId: canvasId, isActionItems };
  if (isActionItems && actionItemId) name.actionItemId = actionItemId;
  return btoa(JSON.stringify(name));
}

export function parseCollaborationDocumentName(text: string): CollaborationDocument {
  const { orgId, memoId, isActionItems, actionItemId } = parseRecord(atob(text)) ?? {};
  const isWhole = isFilled(orgId) && isFilled(memoId) && typeof isActionItems === "boolean";
  if (!isWhole) {
    throw new Error(
      `Error parsing document name. Must be a base64 encoded object with orgId, memoId, and isActionItems. Got: ${text}`,
    );
  }
  const document = { orgId, canvasId: memoId, isActionItems };
  return isActionItems && isFilled(actionItemId) ? { ...document, actionItemId } : document;
}

function isFilled(value: unknown): value is string {
  return typeof value === "string" && value !== "";
}
