/*
 * Builds what the API tells of a canvas, in three layers that each spread the one below and then
 * override some of its fields. `linkedCanvasAnswer` gives the base, `listedCanvasAnswer` adds
 * folder, people and permissions for members, and `canvasAnswer` adds the text and what stands
 * beside it. The two outer layers each ask `isMember` first and fall back to the base for
 * everybody else.
 */
import type { Canvas, Folder } from "@/api/types";
import type { ServiceContext } from "../context";
import { repeatedParts } from "../contract/repeated-parts";
import { pictureAddress } from "../files/files";
import { calendarOf } from "../rights/calendar-events";
import { defaultChat } from "../rights/chats";
import { canOpen, isMember, levelOf } from "../rights/levels";
import { actionItemsOf, listedItemAnswer } from "./action-items";
import { attachedAgents, automationFields } from "./automation-answers";
import {
  type CalendarEventRecord,
  calendarEventAnswer,
  calendarEvents,
  guestsOf,
  listedEventAnswer,
} from "./calendar-events";
import { canvasAttachmentAnswers } from "./canvas-attachments";
import type { CanvasRecord } from "./canvases";
import { chatAnswer } from "./chats";
import { folderAnswer } from "./folder-answers";
import { folders } from "./folders";
import { marketplaceFields } from "./listing-answers";
import { organizations } from "./organizations";
import { type Person, userOf } from "./people";
import { permissionAnswers } from "./permission-answers";
import { instructionsOf } from "./publications";
import { skillAnswer } from "./skills";

const folderParts = repeatedParts<Folder>();

/** A canvas as it stands in lists. Whom only the link lets in learns nothing of its people. */
export function listedCanvasAnswer(service: ServiceContext, person: Person, canvas: CanvasRecord): Canvas {
  // This return comes before folder, creator, grants or event are looked at, so anything added for
  // members belongs below it.
  if (!isMember(service.store, person, canvas)) {
    return { ...linkedCanvasAnswer(service, canvas), type: "shared" };
  }
  const folder = canvas.folder_id ? folders(service.store).get(canvas.folder_id) : undefined;
  const event = eventOf(service, canvas);
  // Being a member of the canvas doesn't open its folder. If the person can't open that, the
  // canvas is answered as if it lay in none, without even the folder's id.
  const isFolderOpen = folder && canOpen(service.store, person, folder);
  return {
    ...linkedCanvasAnswer(service, canvas),
    type: "out",
    external_origins: [...(canvas.external_origins ?? [])],
    space_key: canvas.space_key ?? null,
    creator: userOf(service, canvas.creator_id),
    folder_id: isFolderOpen ? folder.id : null,
    folder: isFolderOpen ? folderParts(folder, folderAnswer(service, person, folder)) : null,
    current_permission_level: levelOf(service.store, person, canvas),
    permissions: permissionAnswers(service, person, canvas),
    calendar_event: event ? listedEventAnswer(event) : null,
    shared_with_calendar_guests: event !== undefined && hasGuests(canvas, event),
    action_items: actionItemsOf(service.store, canvas.id).map(listedItemAnswer),
    ...skillAnswer(person, canvas),
    ...automationFields(service, person, canvas),
    ...marketplaceFields(service, person, canvas),
    attached_agents: attachedAgents(service, person, canvas),
  };
}

/** A canvas as somebody sees it who has opened it. Whom only the link lets in sees the text alone. */
export function canvasAnswer(
  service: ServiceContext,
  person: Person | undefined,
  record: CanvasRecord,
): Canvas {
  // Everything below, the membership check included, works on this result; the record passed in
  // serves only when there is none.
  const canvas = service.readCanvas(record.id) ?? record;
  // Somebody without an account is treated like a person who isn't a member: the base fields and
  // the content, with type "shared".
  if (!person || !isMember(service.store, person, canvas)) {
    return { ...linkedCanvasAnswer(service, canvas), type: "shared", content: canvas.content };
  }
  const chat = defaultChat(service.store, canvas.id, person);
  const event = eventOf(service, canvas);
  // The spread has to stay first, because later keys win: "detailed" replaces "out", the full
  // event replaces the short one, and the items themselves replace their listed form.
  return {
    ...listedCanvasAnswer(service, person, canvas),
    type: "detailed",
    content: canvas.content,
    effective_content: instructionsOf(service.store, canvas),
    calendar_event: event
      ? {
          ...calendarEventAnswer(service, person, event),
          calendar_id: calendarOf(service.store, person)(event),
        }
      : null,
    default_chat: chat ? chatAnswer(chat) : null,
    attachments: canvasAttachmentAnswers(service, canvas.id),
    action_items: actionItemsOf(service.store, canvas.id).map(({ item }) => item),
    key_terms: [...(organizations(service.store).get(canvas.organization_id)?.key_terms ?? [])],
  };
}

/**
 * Undefined both for a canvas without an event and for an event id that finds no record; the
 * answers turn either into null.
 */
function eventOf({ store }: ServiceContext, { calendar_event_id }: CanvasRecord) {
  return calendar_event_id ? calendarEvents(store).get(calendar_event_id) : undefined;
}

/** Whether all who are invited to the meeting, and have an account, were let in. */
function hasGuests({ creator_id, grants }: CanvasRecord, event: CalendarEventRecord): boolean {
  // The creator needs no grant and is left out. With creator a and guests a, b and c, a grant to b
  // alone gives false, and grants to b and c give true.
  const others = guestsOf(event).filter((id) => id !== creator_id);
  const members = grants.filter(({ grantee_type }) => grantee_type === "user");
  // The length check matters because `every` is true for an empty list: a meeting with no other
  // guest who has an account would otherwise count as shared. Only grants to single users count,
  // not those of another grantee type.
  return others.length > 0 && others.every((id) => members.some((one) => one.grantee_user_id === id));
}

/**
 * A field added here reaches readers who aren't members, and both fuller answers as well. The
 * origins are left empty here and filled in only for members.
 */
function linkedCanvasAnswer(service: ServiceContext, canvas: CanvasRecord): Canvas {
  return {
    id: canvas.id,
    title: canvas.title,
    canvas_type: canvas.canvas_type,
    icon: canvas.icon,
    icon_url: pictureAddress(service, canvas.icon_file_id),
    organization_id: canvas.organization_id,
    external_origins: [],
    created_at: canvas.created_at,
    updated_at: canvas.updated_at,
  };
}
