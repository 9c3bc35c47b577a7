import type { CollaborationDocumentName } from "@/api/types";

/** Reads a shared document's name, the base64 of its JSON; undefined for any other text. */
export function readDocumentName(text: string): CollaborationDocumentName | undefined {
  try {
    const parsed: unknown = JSON.parse(Buffer.from(text, "base64").toString());
    if (typeof parsed !== "object" || parsed === null) return undefined;
    const { orgId, memoId, isActionItems, actionItemId } = parsed as Partial<CollaborationDocumentName>;
    const isWhole =
      typeof orgId === "string" &&
      typeof memoId === "string" &&
      typeof isActionItems === "boolean" &&
      (actionItemId === undefined || (isActionItems && typeof actionItemId === "string"));
    if (!isWhole) return undefined;
    const name = { orgId, memoId, isActionItems, ...(actionItemId !== undefined && { actionItemId }) };
    // The same document under a second spelling would be edited apart from the first.
    return documentName(name) === text ? name : undefined;
  } catch {
    return undefined;
  }
}

export function documentName(name: CollaborationDocumentName): string {
  return Buffer.from(JSON.stringify(name)).toString("base64");
}
