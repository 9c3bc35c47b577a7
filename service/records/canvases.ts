import type { Canvas, CanvasType } from "@/api/types";
import type { ServiceContext } from "../context";
import { fileAnswer, files } from "../files/files";
import { collection, type StoredRecord } from "../store/store";
import { accessLevel, type Grant, permissionAnswers, type Shared } from "./access";
import { attachmentsOf, canvasAttachmentAnswer } from "./canvas-attachments";
import { chatAnswer, defaultChat } from "./chats";
import { canOpenFolder, folderAnswer, folders } from "./folders";
import { type Person, people, userAnswer } from "./people";

export interface CanvasRecord extends StoredRecord {
  readonly organization_id: string;
  readonly canvas_type: CanvasType;
  readonly title: string | null;
  readonly icon: string | null;
  readonly icon_file_id: string | null;
  readonly folder_id: string | null;
  readonly creator_id: string;
  readonly grants: readonly Grant[];
  /** The document as markdown. */
  readonly content: string;
  readonly created_at: string;
  readonly updated_at: string;
}

export const canvases = collection<CanvasRecord>("canvases");

export function canvasAccess(canvas: CanvasRecord): Shared {
  return { ...canvas, inherits_from: canvas.folder_id };
}

/** A canvas as it stands in lists. */
export function listedCanvasAnswer(service: ServiceContext, person: Person, canvas: CanvasRecord): Canvas {
  const creator = people(service.store).get(canvas.creator_id);
  const folder = canvas.folder_id ? folders(service.store).get(canvas.folder_id) : undefined;
  const isFolderOpen = folder && canOpenFolder(service.store, person, folder);
  return {
    ...linkedCanvasAnswer(service, canvas),
    type: "out",
    creator: creator ? userAnswer(service, creator) : null,
    folder_id: isFolderOpen ? folder.id : null,
    folder: isFolderOpen ? folderAnswer(service, person, folder) : null,
    current_permission_level: accessLevel(service.store, person, canvasAccess(canvas)),
  };
}

export function canvasAnswer(service: ServiceContext, person: Person, canvas: CanvasRecord): Canvas {
  const chat = defaultChat(service.store, canvas.id, person);
  return {
    ...listedCanvasAnswer(service, person, canvas),
    type: "detailed",
    content: canvas.content,
    effective_content: canvas.content,
    permissions: permissionAnswers(service, person, canvasAccess(canvas)),
    default_chat: chat ? chatAnswer(chat) : null,
    attachments: attachmentsOf(service.store, canvas.id).map((attachment) =>
      canvasAttachmentAnswer(service, attachment),
    ),
    action_items: [],
    key_terms: [],
  };
}

/** What people see whom only the link lets in. */
export function sharedCanvasAnswer(service: ServiceContext, canvas: CanvasRecord): Canvas {
  return { ...linkedCanvasAnswer(service, canvas), type: "shared", content: canvas.content };
}

function linkedCanvasAnswer(service: ServiceContext, canvas: CanvasRecord): Canvas {
  const icon = canvas.icon_file_id && files(service.store).get(canvas.icon_file_id);
  return {
    id: canvas.id,
    title: canvas.title,
    canvas_type: canvas.canvas_type,
    icon: canvas.icon,
    icon_url: icon ? (fileAnswer(service, icon).signed_url ?? null) : null,
    organization_id: canvas.organization_id,
    external_origins: [],
    created_at: canvas.created_at,
    updated_at: canvas.updated_at,
  };
}
