/*
 * Creates, changes, deletes and installs skills, which are canvases of the type `skill` whose text
 * is YAML front matter followed by instructions. Creating and changing build that text with
 * `skillMarkdown` and then hang the files on the canvas with `attachFiles`. Each change remembers
 * what its undoing compares or puts back: a time of updating, the earlier title, passage and
 * files, or the whole deleted record with its attachments.
 */
import { stringify } from "yaml";
import { z } from "zod";
import type { PermissionLevel } from "@/api/types";
import { forbidden, notFound } from "../../contract/service-error";
import { newFile, storeFile } from "../../files/files";
import { addCanvas } from "../../records/add-canvas";
import { addRevision, removeAttachment } from "../../records/attachment-revisions";
import { attachmentsOf, canvasAttachments } from "../../records/canvas-attachments";
import { type CanvasRecord, canvases } from "../../records/canvases";
import { chats, newChat } from "../../records/chats";
import { removeLeftChats } from "../../records/remove-chat";
import { skillFields } from "../../records/skills";
import { canvasFor } from "../../rights/canvases-and-folders";
import { fileFor } from "../../rights/files";
import { isOwner } from "../../rights/levels";
import { removeUntouched, renameCanvas } from "./canvas-changes";
import { changedSince, defineChange, type Work } from "./change-here";
import { canvasReference, filled, name, text } from "./fields";
import { changeText, takeTextBack } from "./text-changes";

/**
 * The shapes are tried in order: a file with `type: "inline"` and `content` counts as inline even
 * if it has a `file_id` too, which is then dropped.
 */
const FILE = z.union([
  z.object({
    type: z.literal("inline"),
    path: name,
    content: z.string(),
    content_type: z.string().nullish(),
  }),
  z.object({ path: name, file_id: z.string() }),
]);

const SKILL = z.object({
  name,
  description: text,
  instructions: text,
  license: z.string().nullish(),
  compatibility: z.string().nullish(),
  files: z.array(FILE).max(100).nullish(),
});

type Skill = z.output<typeof SKILL>;

export const skillCreation = defineChange(SKILL, {
  async make(work, skill) {
    const { service, person } = work;
    const content = skillMarkdown("", skill);
    const { id, updated_at } = addCanvas(service, person, {
      canvas_type: "skill",
      title: skill.name,
      content,
    });
    canvases(service.store).patch(id, { installed_by: [person.id] });
    await attachFiles(work, id, skill.files ?? []);
    return { path: `/m/${id}`, memory: { canvas_id: id, updated_at } };
  },
  takeBack: removeUntouched,
});

export const skillUpdate = defineChange(SKILL.extend({ skill_reference: canvasReference }), {
  async make(work, { skill_reference: canvas_id, ...skill }) {
    const { service } = work;
    // Read before the renaming below, so that undoing has the earlier title. It also refuses a
    // canvas that isn't a skill before anything is written.
    const { title } = skillFor(work, canvas_id, "editor");
    const passage = await changeText(work, canvas_id, (before) => skillMarkdown(before, skill));
    await renameCanvas(work, canvas_id, skill.name);
    const earlier = attachmentsOf(service.store, canvas_id);
    await attachFiles(work, canvas_id, skill.files ?? []);
    // Compares the attachments before and after, and keeps only those that changed. If `words.md`
    // pointed to file A and now points to B, this gives `file_id` B and `before` A; a new file has
    // `before` null, and an untouched one is left out.
    const files = attachmentsOf(service.store, canvas_id).flatMap(({ id, file_id }) => {
      const before = earlier.find((attachment) => attachment.id === id);
      return before?.file_id === file_id ? [] : { id, file_id, before: before?.file_id ?? null };
    });
    return { path: `/m/${canvas_id}`, memory: { canvas_id, title, passage, files } };
  },
  async takeBack(work, { canvas_id, title, passage, files }) {
    const { store, clock } = work.service;
    const changed = files.map((file) => ({ ...file, now: canvasAttachments(store).get(file.id) }));
    // Checked for all files before the text is touched, so a refusal here leaves the skill whole.
    // An attachment that was removed since has no `now` and counts as changed.
    if (changed.some(({ now, file_id }) => now?.file_id !== file_id))
      throw changedSince("this skill's files");
    await takeTextBack(work, passage);
    await renameCanvas(work, canvas_id, title ?? "");
    const created_at = clock.iso();
    for (const { now, before } of changed) {
      // The check above has made sure of `now` for each file; this only narrows its type.
      if (!now) continue;
      const revision = { name: now.name, author_id: work.person.id, source: "user", created_at } as const;
      // The earlier file comes back as one more revision on top. A file that the change had added
      // is removed instead.
      if (before) addRevision(store, now, { ...revision, file_id: before });
      else removeAttachment(store, now);
    }
  },
});

export const skillDeletion = defineChange(z.object({ skill_reference: canvasReference }), {
  async make({ service, person }, { skill_reference: canvas_id }) {
    // The waiting is done first: from the check of rights to the call that deletes, nothing is
    // awaited, so what is remembered is what stood there when the deletion was asked for.
    await service.prepareReading(canvas_id);
    skillFor({ service, person }, canvas_id, "owner");
    const skill = service.readCanvas(canvas_id);
    const attachments = attachmentsOf(service.store, canvas_id);
    await service.perform(person, "deleteCanvas", { path: { canvas_id } });
    return { path: null, memory: { skill, attachments } };
  },
  takeBack({ service: { store, clock }, person }, { skill, attachments }) {
    // A skill that is there again is left alone, so its present text isn't overwritten with the
    // remembered one.
    if (!skill || canvases(store).get(skill.id)) return;
    if (!isOwner(store, person, skill)) throw forbidden("Only owners can do this");
    store.transaction(() => {
      // Else its new chat would go with those of before.
      removeLeftChats(store, skill.id);
      canvases(store).put(skill);
      for (const attachment of attachments) canvasAttachments(store).put(attachment);
      const created_at = clock.iso();
      // The earlier chats aren't in memory, so the skill starts with a new one, in the name of its
      // creator and not of whoever undoes the deletion.
      chats(store).put(newChat({ canvas_id: skill.id, creator_id: skill.creator_id, created_at }));
    });
  },
});

const INSTALLATION = z.object({ github_url: filled(2000, "An address is missing") });

export const skillInstallation = defineChange(INSTALLATION, {
  async make({ service, person }, { github_url }) {
    const body = { source: "github", url: github_url } as const;
    const { data } = await service.perform(person, "importSkill", { body });
    const { id, updated_at } = canvasFor(service.store, person, data.id, "owner");
    return { path: `/m/${id}`, memory: { canvas_id: id, updated_at } };
  },
  takeBack: removeUntouched,
});

/** Nobody who means a skill loses another canvas. */
function skillFor({ service, person }: Work, canvasId: string, needed: PermissionLevel): CanvasRecord {
  const canvas = canvasFor(service.store, person, canvasId, needed);
  if (canvas.canvas_type !== "skill") throw notFound("Skill");
  return canvas;
}

/** What a skill says of itself beyond the change stays. */
function skillMarkdown(
  before: CanvasRecord["content"],
  { name, description, instructions, license, compatibility }: Skill,
): string {
  const more = { ...(license && { license }), ...(compatibility && { compatibility }) };
  // Later spreads win. Name and description are replaced even by an empty description, while a
  // license or compatibility that the change leaves out stays as it was.
  const fields = { ...skillFields({ content: before }), name, description, ...more };
  // A `lineWidth` of 0 keeps `yaml` from folding a long description over several lines.
  return `---\n${stringify(fields, { lineWidth: 0 })}---\n\n${instructions.trim()}\n`;
}

/** A file of a name that the skill has already becomes its next version. */
async function attachFiles(
  { service, person }: Work,
  canvas_id: string,
  files: readonly z.output<typeof FILE>[],
): Promise<void> {
  const { store, clock } = service;
  for (const file of files) {
    const stored = "content" in file ? storeInline(file) : fileFor(store, person, file.file_id);
    // Looked up again for each file, so two files of the same path in one change become two
    // versions of one attachment.
    const earlier = attachmentsOf(store, canvas_id).find((attachment) => attachment.name === file.path);
    const place = { file_id: stored.id, name: file.path };
    if (earlier) {
      const created_at = clock.iso();
      addRevision(store, earlier, { ...place, author_id: person.id, source: "assistant", created_at });
    } else {
      const body = { type: "file", ...place } as const;
      await service.perform(person, "createCanvasAttachment", { path: { canvas_id }, body });
    }
  }

  function storeInline({ path, content, content_type }: Extract<z.output<typeof FILE>, { type: "inline" }>) {
    const place = { organization_id: person.organization_id, owner_id: person.id, size: 0 };
    // `docs/words.md` is stored as `words.md`, while the attachment keeps the full path as its
    // name. A path that ends in a slash has an empty last part and is used whole.
    const filename = path.split("/").at(-1) || path;
    const file = { ...place, filename, content_type: content_type || "text/plain" };
    return storeFile(service, newFile(service, file), content);
  }
}
