import type { Canvas, CanvasAttachment, CanvasAttachmentData, FileRecord } from "@/api/types";
import { parsePanelTabId } from "@/client/chat/panel/markers/panel-tab-id";
import type { PanelItemProvenance, PanelTabId } from "./panel-item";

/** The record of an attachment, for the kinds that the panel can show. */
export type ShownAttachmentData =
  | { readonly type: "app"; readonly app: NonNullable<CanvasAttachmentData["app"]> }
  | { readonly type: "file"; readonly file: FileRecord }
  | {
      readonly type: "external_reference";
      readonly external_reference: NonNullable<CanvasAttachmentData["external_reference"]>;
    }
  | {
      readonly type: "context_resource";
      readonly context_resource: NonNullable<CanvasAttachmentData["context_resource"]>;
    };

/** The record of an attachment; nothing for recordings, which the transcript shows, and where the record is missing. */
export function shownAttachmentData(
  data: CanvasAttachmentData | null | undefined,
): ShownAttachmentData | undefined {
  const isShown = data && data.type !== "recording" && data[data.type];
  return isShown ? (data as ShownAttachmentData) : undefined;
}

/** Whoever has only the canvas's link sees its text and nothing that stands beside it. */
export function listedAttachments(canvas: Canvas): readonly CanvasAttachment[] {
  if (canvas.type !== "detailed") return [];
  return canvas.attachments?.filter(({ data }) => shownAttachmentData(data)) ?? [];
}

export function attachmentOfTab(canvas: Canvas, tab: PanelTabId): CanvasAttachment | undefined {
  const reference = parsePanelTabId(tab);
  if (reference?.kind !== "attachment") return undefined;
  return listedAttachments(canvas).find(({ id }) => id === reference.attachmentId);
}

/** The name that people gave an attachment, or else the one it brought along. */
export function attachmentName(data: ShownAttachmentData, name?: string | null): string {
  return name?.trim() || ownName(data) || "Untitled";
}

function ownName(data: ShownAttachmentData): string | null | undefined {
  switch (data.type) {
    case "app":
      return data.app.name;
    case "file":
      return data.file.filename;
    case "external_reference":
      return data.external_reference.origin_label || data.external_reference.origin_url;
    case "context_resource":
      return data.context_resource.title || data.context_resource.url;
  }
}

/** Files that the assistant made are the work's outcome, all others its material. */
export function fileProvenance({ source }: Pick<FileRecord, "source">): PanelItemProvenance {
  return source === "assistant" ? "output" : "source";
}
