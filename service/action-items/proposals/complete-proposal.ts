/*
 * Fills in a proposal before it is shown. completeProposal adds unsaid fields and carried files,
 * then lets the completion for that kind replace addresses with objects of id, title and url, and
 * add what stands there now. The lookups use the rights of the asking person. Completions run
 * synchronously, so prepareProposal is there to read the named canvases beforehand.
 */
import type { ActionItemAction, ActionItemFile } from "@/api/types";
import { replacePassage, splitAroundMatch } from "@/shared/action-items/cards/nodes/text-diff";
import type { ServiceContext } from "../../context";
import { notFound, ServiceError } from "../../contract/service-error";
import { automationOf } from "../../records/automations";
import type { CanvasRecord } from "../../records/canvases";
import type { FolderRecord } from "../../records/folders";
import type { Person } from "../../records/people";
import { skillFields, skillText } from "../../records/skills";
import { canvasFor, folderFor } from "../../rights/canvases-and-folders";
import { fileFor } from "../../rights/files";
import { CANVAS_ID, FOLDER_ID } from "../here/fields";
import { unsaidFields } from "./unsaid-fields";

/** So much of a canvas's text frames an edit on its card. */
const AROUND_EDIT = 160;

interface Asker {
  readonly service: ServiceContext;
  readonly person: Person;
}

type Fields = Readonly<Record<string, unknown>>;

/**
 * Adds to a proposal what the workspace itself knows: how the things that it names are called and what they say now.
 * It names them by their addresses or ids.
 */
export function completeProposal(asker: Asker, action: ActionItemAction): ActionItemAction {
  // Fields from unsaidFields win over those of the action where both have one.
  const { type, ...given } = { ...action, ...unsaidFields(action) };
  const complete = completions[type];
  const fields = { ...given, ...carriedFiles(asker, given) };
  // The completion is spread last, so its objects replace the addresses that the model wrote. It
  // already sees the carried files among its fields.
  return { type, ...fields, ...complete?.(asker, fields) };
}

/** Reads the canvases that a proposal names while others are answered: completing it then holds up nobody. */
export async function prepareProposal(service: ServiceContext, fields: Fields): Promise<void> {
  for (const named of Object.values(fields)) {
    // Only a field's own text, or its id or url, is searched. Ids nested deeper are not prepared.
    const id = idIn(named, CANVAS_ID);
    if (id) await service.prepareReading(id);
  }
}

type Completion = (asker: Asker, fields: Fields) => Fields;

/**
 * Kinds without an entry keep the fields they were given. A completion returns just the fields
 * that it adds or replaces.
 */
const completions: Readonly<Partial<Record<string, Completion>>> = {
  canvas_create: (asker, { folder }) => ({ folder: folderIn(asker, folder) }),
  canvas_edit(asker, { canvas_reference, old_str, new_str }) {
    const canvas = canvasIn(asker, canvas_reference);
    const [passage, replacement] = [String(old_str ?? ""), String(new_str ?? "")];
    // Tried out here so that an edit which can't be applied never becomes a card. The result
    // itself is thrown away.
    if (replacePassage(canvas.content, passage, replacement) === undefined) {
      throw new ServiceError(409, "The old text doesn't stand there like that. Read the canvas again.");
    }
    const { before, match, after } = splitAroundMatch(canvas.content, passage);
    // Up to 160 characters on each side: a passage of 20 in the middle of a long text gives 340.
    // Near the beginning or end the excerpt is shorter.
    const context_excerpt = before.slice(-AROUND_EDIT) + match + after.slice(0, AROUND_EDIT);
    return {
      canvas_reference: canvasCalled(canvas),
      context_excerpt,
      old_str: passage,
      new_str: replacement,
    };
  },
  canvas_move(asker, { canvas: named, folder }) {
    const canvas = canvasIn(asker, named);
    const original_folder = canvas.folder_id ? folderIn(asker, canvas.folder_id) : null;
    return { canvas: canvasCalled(canvas), folder: folderIn(asker, folder), original_folder };
  },
  folder_upsert(asker, { folder_reference: named, ...fields }) {
    // Without a reference it is a new folder, and just its parent needs looking up.
    if (!named) return { folder_reference: null, parent: folderIn(asker, fields.parent) };
    const { service, person } = asker;
    const folder = folderFor(service.store, person, idIn(named, FOLDER_ID), "viewer");
    const { name, icon, description, inherit_parent_permissions } = folder;
    const parent = folder.parent_id ? folderIn(asker, folder.parent_id) : null;
    const now = { name, icon, description, parent, inherit_parent_permissions };
    // Left out and null differ: undefined keeps the present parent, while null moves the folder to
    // the top level.
    const next = fields.parent === undefined ? parent : folderIn(asker, fields.parent);
    // What stands now, overlaid with what was proposed. A proposal with only a name keeps icon and
    // description, and folder_reference holds the present values for comparison. The parent comes
    // after fields, which still hold it as the model wrote it.
    return { ...now, ...fields, parent: next, folder_reference: { ...folderCalled(folder), ...now } };
  },
  agent_upsert(asker, { agent_reference: named, ...given }) {
    // Its card would promise a chat, but each run works in one of its own.
    const fields = { ...given, target_chat_id: undefined };
    // A new automation is enabled unless the proposal says otherwise.
    if (!named) return { enabled: true, ...fields };
    const canvas = canvasIn(asker, named);
    const automation = automationOf(asker.service.store, canvas.id);
    if (!automation) throw notFound("Automation");
    const { enabled, triggers = [], channels = [] } = automation;
    const now = { name: canvas.title ?? "", prompt: canvas.content, enabled, triggers, channels };
    return { ...now, ...fields, agent_reference: { ...automationCalled(canvas), ...now } };
  },
  automation_run: (asker, { agent }) => ({ agent: automationCalled(canvasIn(asker, agent)) }),
  run_follow_up: (asker, { canvas }) => ({ canvas: canvasCalled(canvasIn(asker, canvas)) }),
  skill_update(asker, { skill_reference, ...fields }) {
    const skill = canvasIn(asker, skill_reference);
    const { description, license, compatibility } = skillFields(skill);
    const now = { description, license, compatibility, instructions: skillText(skill) };
    // The same overlay as for folders: fields left out read as they do now, and the name falls
    // back to the skill's title.
    return { name: skill.title, ...now, ...fields, skill_reference: { ...canvasCalled(skill), ...now } };
  },
  skill_delete: (asker, { skill_reference }) => ({
    skill_reference: canvasCalled(canvasIn(asker, skill_reference)),
  }),
  // Without a reference the claims are meant for a new page, so there is nothing to look up.
  wiki_claims_upsert: (asker, { wiki_reference }) =>
    wiki_reference ? { wiki_reference: canvasCalled(canvasIn(asker, wiki_reference)) } : {},
  wiki_claims_move: (asker, { wiki_reference, target }) => ({
    wiki_reference: canvasCalled(canvasIn(asker, wiki_reference)),
    target: canvasCalled(canvasIn(asker, target)),
  }),
  wiki_claims_delete: (asker, { wiki_reference }) => ({
    wiki_reference: canvasCalled(canvasIn(asker, wiki_reference)),
  }),
};

/** Models write an address, an id, or an object that holds one. */
function idIn(named: unknown, pattern: RegExp): string {
  // Object() turns null and undefined into an empty object, so a field that was left out doesn't
  // throw here.
  const { id, url } = Object(named) as { id?: unknown; url?: unknown };
  const found = [named, id, url].map((text) =>
    typeof text === "string" ? pattern.exec(text)?.[0] : undefined,
  );
  // The first match wins, in the order text, id, url. Nothing found gives an empty text, which
  // prepareProposal skips.
  return found.find(Boolean) ?? "";
}

function canvasIn({ service, person }: Asker, named: unknown): CanvasRecord {
  // Rights are checked on the stored record before the text is read. That record also serves when
  // readCanvas returns nothing.
  const canvas = canvasFor(service.store, person, idIn(named, CANVAS_ID), "viewer");
  return service.readCanvas(canvas.id) ?? canvas;
}

function folderIn({ service, person }: Asker, named: unknown) {
  return named ? folderCalled(folderFor(service.store, person, idIn(named, FOLDER_ID), "viewer")) : null;
}

function canvasCalled({ id, title }: CanvasRecord) {
  return { id, title: title || "Untitled", url: `/m/${id}` };
}

/**
 * An automation shares its id with its canvas; only the address differs.
 */
function automationCalled({ id, title }: CanvasRecord) {
  return { id, title: title || "Untitled", url: `/agents/${id}` };
}

function folderCalled({ id, name }: FolderRecord) {
  return { id, title: name || "Untitled folder", url: `/folders/${id}` };
}

/** Cards show the files that they carry. */
function carriedFiles({ service, person }: Asker, { file_id, file_ids }: Fields): Fields {
  const fileOf = (id: unknown): ActionItemFile => {
    const { filename, content_type } = fileFor(service.store, person, String(id));
    return { id: String(id), title: filename, content_type, url: null };
  };
  // One id gives file, a list gives files, and a proposal with both gets both. The ids themselves
  // stay among the given fields.
  return {
    ...(file_id ? { file: fileOf(file_id) } : {}),
    ...(Array.isArray(file_ids) && { files: file_ids.map(fileOf) }),
  };
}
