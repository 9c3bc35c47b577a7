/*
 * Defines what travels with a dragged folder and how a drag begins. startFolderDrag writes the
 * payload under a MIME type of its own, and isFolderDragPayload is the check given to dragKind for
 * that type.
 */
import type { DragEvent } from "react";
import type { Folder } from "@/api/types";
import { dragKind } from "@/client/library/drags/drag-data";
import { createDragImage } from "@/client/library/drags/drag-image";

export interface FolderDragPayload {
  readonly folderId: string;
  readonly folderName: string;
  /** Null at the top level. */
  readonly currentParentId: string | null;
}

export const folderDrag = dragKind("application/x-korvel-folder", isFolderDragPayload);

/** Lets people drag a folder onto others and onto the sidebar's Folders section. */
export function startFolderDrag(event: DragEvent, { id, name, parent_id = null }: Folder): void {
  const folderName = name || "Untitled folder";
  // A missing parent has become null by the default above. That matters because the check below
  // accepts null or a string, but not undefined.
  folderDrag.write(event, { folderId: id, folderName, currentParentId: parent_id });
  event.dataTransfer.effectAllowed = "move";
  event.dataTransfer.setDragImage(createFolderDragImage(folderName), 0, 0);
}

export function createFolderDragImage(name: string): HTMLElement {
  return createDragImage(name);
}

/**
 * Null and undefined are swapped for an empty object, which then fails the string checks instead
 * of throwing while it is taken apart.
 */
function isFolderDragPayload(value: unknown): value is FolderDragPayload {
  const { folderId, folderName, currentParentId } = (value ?? {}) as Record<string, unknown>;
  const isParentId = currentParentId === null || typeof currentParentId === "string";
  return typeof folderId === "string" && typeof folderName === "string" && isParentId;
}
