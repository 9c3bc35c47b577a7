import { mkdirSync, rmSync } from "node:fs";
import { readdir, rm } from "node:fs/promises";
import { join } from "node:path";
import type { ServiceContext } from "../context";
import { notFound } from "../contract/service-error";
import { oneAtATime } from "../long-work/one-at-a-time";
import { chats } from "../records/chats";
import { OWNER_ONLY } from "../store/store";
import { openWorkFolder, refreshCopies } from "./canvas-copies";
import { canvasSources } from "./canvas-sources";

/** What was just ended may still write for a moment. */
const REMOVAL = { recursive: true, force: true, maxRetries: 5 };

/** The folders in which commands work, one for each chat. */
export interface ChatFolders {
  /** Brings the copies of the canvas in the chat's folder up to date and answers where that is. */
  refresh(chatId: string): Promise<string>;
  remove(chatId: string): Promise<void>;
}

export function openChatFolders(service: ServiceContext, { fresh }: { fresh: boolean }): ChatFolders {
  const root = join(service.dataFolder, "sandboxes");
  if (fresh) rmSync(root, { recursive: true, force: true });
  mkdirSync(root, { recursive: true, mode: OWNER_ONLY.folder });

  // What is done to one folder happens one after the other.
  const last = new Map<string, Promise<unknown>>();
  const inTurn = <T>(chatId: string, task: () => Promise<T>): Promise<T> => {
    const done = (last.get(chatId) ?? Promise.resolve()).then(task, task);
    last.set(chatId, done);
    const forget = () => {
      if (last.get(chatId) === done) last.delete(chatId);
    };
    done.then(forget, forget);
    return done;
  };

  const removeNext = oneAtATime();
  const folders: ChatFolders = {
    refresh: (chatId) =>
      inTurn(chatId, async () => {
        const chat = chats(service.store).get(chatId);
        if (!chat) throw notFound("Chat");
        const sandbox = join(root, chat.id);
        const folder = await openWorkFolder(sandbox);
        await refreshCopies(sandbox, canvasSources(service, chat.canvas_id));
        return folder;
      }),
    // A canvas may go with thousands of comments, each of which is a chat.
    remove: (chatId) => inTurn(chatId, () => removeNext(() => rm(join(root, chatId), REMOVAL))),
  };
  removeLeft(service, root, folders).catch((error) => console.error("Old folders of chats stay", error));
  return folders;
}

/** The service may have ended between the removal of a chat and that of its folder. */
async function removeLeft({ store }: ServiceContext, root: string, folders: ChatFolders): Promise<void> {
  for (const chatId of await readdir(root)) if (!chats(store).get(chatId)) await folders.remove(chatId);
}
