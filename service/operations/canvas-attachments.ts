/*
 * Attaches files to a canvas, removes them, lists its library and brings back older versions. Each
 * operation first gets the canvas or the attachment through a check of the person's level: editor
 * for changes, viewer for reading. An attachment points to a file and has a version number, which
 * grows with each revision and guards a restore against changes made in between.
 */
import type { LibraryEntry } from "@/api/types";
import { createId } from "@/shared/identifiers";
import { notFound, ServiceError } from "../contract/service-error";
import { fileAnswer } from "../files/files";
import { addRevision, removeAttachment, revisionAnswer, revisionsOf } from "../records/attachment-revisions";
import {
  canvasAttachments as attachmentsIn,
  attachmentsOf,
  canvasAttachmentAnswer,
} from "../records/canvas-attachments";
import { filesOfChats } from "../records/chat-files";
import { attachmentFor } from "../rights/attachments";
import { canvasFor, memberCanvasFor } from "../rights/canvases-and-folders";
import { chatsBeside } from "../rights/chats";
import { fileFor } from "../rights/files";
import { operations } from "./operations";
import { page } from "./page";

/** Whoever opens the canvas gets them all. */
const MOST_ATTACHMENTS = 1000;

export const canvasAttachments = operations({
  createCanvasAttachment({ user, path, body, store, service }) {
    const canvas = canvasFor(store, user, path.canvas_id, "editor");
    const file = fileFor(store, user, body.file_id);
    // Somebody else has attached it at the same moment.
    const attached = attachmentsOf(store, canvas.id);
    // The same file is attached once per canvas. A repeat gets the existing attachment, with the
    // name it had, and works even when the canvas is full.
    const known = attached.find(({ file_id }) => file_id === file.id);
    if (known) return { data: canvasAttachmentAnswer(service, known) };
    // With 999 attached one more fits; with 1000 the next is refused.
    if (attached.length >= MOST_ATTACHMENTS) {
      throw new ServiceError(409, `A canvas can't have more than ${MOST_ATTACHMENTS} files`);
    }
    const now = service.clock.iso();
    const attachment = attachmentsIn(store).put({
      id: createId("attachment"),
      canvas_id: canvas.id,
      file_id: file.id,
      name: body.name,
      author_id: user.id,
      version: 1,
      created_at: now,
      updated_at: now,
    });
    return { data: canvasAttachmentAnswer(service, attachment) };
  },

  deleteCanvasAttachment({ user, path, store }) {
    removeAttachment(store, attachmentFor(store, user, path, "editor"));
    return { data: null };
  },

  listCanvasLibrary({ user, path, store, service }) {
    const canvas = memberCanvasFor(store, user, path.canvas_id, "viewer", "library");
    const attachments = attachmentsOf(store, canvas.id);
    const attached = new Set(attachments.map(({ file_id }) => file_id));
    // An attachment whose answer has no data gives an empty list here and so drops out of the
    // library.
    const entries = attachments.flatMap((attachment): LibraryEntry[] => {
      const { data } = canvasAttachmentAnswer(service, attachment);
      const source = { type: "canvas_attachment", canvas_attachment_id: attachment.id };
      return data ? [{ data, source, updated_at: attachment.updated_at }] : [];
    });
    // Only chats beside the canvas that this person may read are searched, so two readers can get
    // different libraries.
    for (const file of filesOfChats(store, chatsBeside(store, canvas.id, user))) {
      // A file that is attached and also in a chat is listed once, as the attachment.
      if (attached.has(file.id)) continue;
      const data = { type: "file" as const, file: fileAnswer(service, file) };
      entries.push({ data, source: { type: "chat" }, updated_at: file.created_at });
    }
    // The newest comes first. Chat files have no update time and take their place by when they
    // were created.
    return { data: entries.sort((one, other) => (one.updated_at < other.updated_at ? 1 : -1)) };
  },

  listAttachmentVersions({ user, path, query, store, service }) {
    const attachment = attachmentFor(store, user, path, "viewer");
    return page(revisionsOf(store, attachment), query, (revision) => revisionAnswer(service, revision));
  },

  restoreAttachmentVersion({ user, path, body, store, service }) {
    const attachment = attachmentFor(store, user, path, "editor");
    // The search covers this attachment's own revisions, so the id of another file's revision ends
    // in a 404.
    const revision = revisionsOf(store, attachment).find(({ id }) => id === path.revision_id);
    if (!revision) throw notFound("Version");
    // The caller names the version they have seen. If they send 24 while the attachment is at 25,
    // the restore is refused and the newer change stays on top.
    if (attachment.version !== body.expected_version) {
      throw new ServiceError(409, "This file has changed in the meantime. Look at its newest version first.");
    }
    // The old content becomes a new revision on top: bringing back version 2 of 25 gives version
    // 26, and those between stay in the history.
    const restored = addRevision(store, attachment, {
      file_id: revision.file_id,
      name: revision.name,
      author_id: user.id,
      source: "user",
      created_at: service.clock.iso(),
    });
    return { data: canvasAttachmentAnswer(service, restored) };
  },
});
