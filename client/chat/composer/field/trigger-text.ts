import type { ResourceLink } from "@/client/core/links/resource-links";
import { createMentionChip, createResourceChip, insertChipAtRange } from "./chips";

/** What was typed to open a menu, such as "@an". */
export interface TriggerRange {
  readonly textNode: Text;
  readonly start: number;
  readonly end: number;
}

export function insertMentionToken({ textNode, start, end }: TriggerRange, token: string): void {
  insertChipAtRange(textNode, start, end, createMentionChip(token));
}

export function insertResourceLink(
  { textNode, start, end }: TriggerRange,
  resource: ResourceLink,
  label: string,
): void {
  insertChipAtRange(textNode, start, end, createResourceChip(resource, label));
}

/** Leaves the caret where the text began. */
export function removeTriggerText({ textNode, start, end }: TriggerRange): void {
  textNode.deleteData(start, end - start);
  document.getSelection()?.collapse(textNode, start);
}
