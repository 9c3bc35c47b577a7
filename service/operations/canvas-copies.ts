/*
 * Makes a second canvas from one the user may view and answers with the new one. Text, title and
 * icon go over for whoever gets that far, while files, the automation's definition and the chat
 * log follow for members alone. The reading is prepared first, then the copying runs inside a
 * single store transaction, and the answer is built once that has ended. The helpers take the
 * source as "from" and the fresh canvas as "to", so the new canvas must exist before they run.
 */
import type { CanvasType } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { addCanvas } from "../records/add-canvas";
import { addAutomationLike, automationOf } from "../records/automations";
import { canvasAnswer } from "../records/canvas-answers";
import { attachmentsOf, canvasAttachments } from "../records/canvas-attachments";
import { type CanvasRecord, MAX_TITLE_LENGTH } from "../records/canvases";
import { chatLog, entriesOf, showFilesOf } from "../records/chat-log";
import { chats } from "../records/chats";
import { CREATOR, handOver } from "../records/creator-places";
import { folders } from "../records/folders";
import { keepsToItself } from "../records/keeps-to-itself";
import { type Person, people } from "../records/people";
import { lastVersion } from "../records/publications";
import { storedPolicy, storePolicy } from "../records/restrictions";
import { policyOfSnapshot } from "../records/snapshot-policy";
import { canvasFor } from "../rights/canvases-and-folders";
import { defaultChat } from "../rights/chats";
import { canChange, isMember } from "../rights/levels";
import { showFilesNamedIn } from "../rights/show-files";
import type { Store } from "../store/store";
import { operations } from "./operations";

/**
 * Its seven characters come off the limit before it is appended, so a marked title still fits:
 * with a limit of 100, the first 93 would be kept. An empty or missing title stays as it is,
 * without the mark.
 */
const MARK = " (copy)";

/** What a run has written is a text like any other: only automations make runs. */
const COPIED_AS: Partial<Record<CanvasType, CanvasType>> = {
  workflow_run: "default",
  agent_template: "agent",
  korvel_coding_agent_run: "default",
};

export const canvasCopies = operations({
  async duplicateCanvas({ user, path, store, service }) {
    // Waits before the transaction, whose callback is synchronous. The right to view is checked
    // after this wait, so it holds at the moment the text is read.
    await service.prepareReading(path.canvas_id);
    const record = canvasFor(store, user, path.canvas_id, "viewer");
    const canvas = service.readCanvas(record.id) ?? record;
    const copy = store.transaction(() => {
      const added = addCanvas(service, user, {
        canvas_type: COPIED_AS[canvas.canvas_type] ?? canvas.canvas_type,
        title: canvas.title && canvas.title.slice(0, MAX_TITLE_LENGTH - MARK.length) + MARK,
        icon: canvas.icon,
        icon_file_id: canvas.icon_file_id,
        folder_id: folderFor(service, user, canvas),
        content: canvas.content,
      });
      // Needs the id of the new canvas, because the files named in the copied text are now named
      // from there too.
      showFilesNamedIn(store, Buffer.from(canvas.content), user, { kind: "text", id: added.id });
      // Whom only the link lets in sees the text alone.
      if (isMember(store, user, canvas)) {
        copyFiles(service, user, canvas, added);
        copyAutomation(service, canvas, added);
        copyConversation(service, user, canvas, added);
      }
      return added;
    });
    return { data: canvasAnswer(service, user, copy) };
  },
});

/** The copy lies beside the canvas, where its maker may put things there. */
function folderFor({ store }: ServiceContext, user: Person, { folder_id }: CanvasRecord): string | null {
  const folder = folder_id ? folders(store).get(folder_id) : undefined;
  // A folder that is gone or belongs to another organization fails the first comparison, and the
  // copy then gets no folder.
  const isOpen = folder?.organization_id === user.organization_id && canChange(store, user, folder);
  return isOpen ? folder.id : null;
}

function copyFiles({ store }: ServiceContext, user: Person, from: CanvasRecord, to: CanvasRecord): void {
  for (const attachment of attachmentsOf(store, from.id)) {
    // Apps and recordings belong to one canvas.
    if (!attachment.file_id) continue;
    // The file itself isn't duplicated: both records carry the same file_id. What follows the
    // spread replaces the source's values, so the copy has its own id and author and starts at
    // version 1.
    canvasAttachments(store).put({
      ...attachment,
      id: createId("attachment"),
      canvas_id: to.id,
      author_id: user.id,
      version: 1,
      created_at: to.created_at,
      updated_at: to.created_at,
    });
  }
}

function copyAutomation({ store }: ServiceContext, from: CanvasRecord, to: CanvasRecord): void {
  // Looks at the type of the copy, not the source: an agent_template has become an agent by now
  // and passes.
  if (to.canvas_type !== "agent") return;
  const { policy, keeps_to_itself, ...definition } = definitionOf(store, from);
  // The policy and keeps_to_itself were split off above because they are stored separately, under
  // the id made here.
  const { id } = addAutomationLike(store, to.id, definition);
  const [author, copier] = [from, to].map(({ creator_id }) => people(store).get(creator_id));
  const places = [CREATOR, author].filter((each) => each !== undefined);
  // Each handOver works on the result of the one before: first CREATOR, then the author if still
  // found, is replaced by the copier. Without a policy or a copier the policy is stored unchanged.
  storePolicy(
    store,
    id,
    policy && copier ? places.reduce((own, each) => handOver(own, each, copier), policy) : policy,
    keeps_to_itself,
  );
}

/** What an automation does, or what a listing offers. */
function definitionOf(store: Store, canvas: CanvasRecord) {
  const version = canvas.published_from ? lastVersion(store, canvas) : undefined;
  if (version) {
    const { snapshot, triggers, channels, keeps_to_itself } = version;
    // The version's own triggers and channels come after the snapshot, so they win over fields of
    // the same name in it.
    return { ...snapshot, triggers, channels, keeps_to_itself, policy: policyOfSnapshot(snapshot.policy) };
  }
  const automation = automationOf(store, canvas.id);
  return {
    ...automation,
    policy: automation && storedPolicy(store, automation.id),
    keeps_to_itself: automation && keepsToItself(store, automation.id),
  };
}

/** A chat without its messages would be no copy; beside a text, each canvas has talks of its own. */
function copyConversation(
  { store }: ServiceContext,
  user: Person,
  from: CanvasRecord,
  to: CanvasRecord,
): void {
  const chat = from.canvas_type === "chat" && defaultChat(store, from.id, user);
  const copy = defaultChat(store, to.id, user);
  // Ends here for a source that isn't a chat, since chat is then false.
  if (!chat || !copy) return;
  const { title, model, mode } = chat;
  chats(store).patch(copy.id, { title, model, mode });
  for (const entry of entriesOf(store, chat.id)) {
    if (entry.kind === "removal") continue;
    // The new id keeps the entry's kind as its prefix. Without it, put would be given the id of
    // the source's entry.
    const copied = { ...entry, id: createId(entry.kind), chat_id: copy.id };
    chatLog(store).put(copied);
    showFilesOf(store, copied);
  }
}
