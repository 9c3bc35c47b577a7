import type { CanvasType, ExternalOrigin } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";
import type { Grant } from "./grants";

export interface CanvasRecord extends StoredRecord {
  readonly organization_id: string;
  readonly canvas_type: CanvasType;
  readonly title: string | null;
  readonly icon: string | null;
  readonly icon_file_id: string | null;
  readonly folder_id: string | null;
  /** Who put it into its folder without owning it: the folder doesn't make them its owner. */
  readonly moved_by?: string | null;
  readonly creator_id: string;
  /** The meeting whose notes it holds. */
  readonly calendar_event_id?: string | null;
  /** The space that its chat is about. */
  readonly space_key?: string | null;
  /** Places in other tools that it came from. */
  readonly external_origins?: readonly ExternalOrigin[];
  /** Of notes from another service: what tells that they are here already. */
  readonly imported_note?: string;
  /** Of a skill from GitHub: which state of its folder there it was taken from. */
  readonly source_commit?: string;
  /** Who uses the skill that it holds. */
  readonly installed_by?: readonly string[];
  /** An admin has installed the skill for everybody who may open it. */
  readonly force_installed?: boolean;
  /** How often the assistant has used the skill. */
  readonly usage_count?: number;
  /** Of a listing of the Marketplace: the automation that it offers. */
  readonly published_from?: string;
  /** Of an automation that somebody installed: its listing. */
  readonly installed_from?: string | null;
  /** The canvases of automations that write about it into one of its chats. */
  readonly attached_automations?: readonly { readonly canvas_id: string; readonly chat_id: string }[];
  readonly grants: readonly Grant[];
  /** The document as markdown. */
  readonly content: string;
  readonly created_at: string;
  readonly updated_at: string;
}

/** As long as people may make it. */
export const MAX_TITLE_LENGTH = 255;

export const canvases = collection<CanvasRecord>("canvases", "content");

/** Those with notes of an event, oldest first. */
export const canvasesOfEvent = lookup(canvases, ({ calendar_event_id }) => calendar_event_id ?? null);

export const canvasesIn = lookup(canvases, ({ folder_id }) => folder_id);
