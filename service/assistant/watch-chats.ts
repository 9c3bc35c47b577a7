import type { ServiceContext } from "../context";
import { doInSteps } from "../long-work/in-steps";
import { chats, removedCanvases } from "../records/chats";
import { removeChat, removeLeftChats } from "../records/remove-chat";

/** Removed in a few milliseconds, unless each has thousands of messages. */
const FEW = 5;

/** With a canvas go its chats, and with a chat whatever happens in it. */
export function watchChats({ store, conversations }: ServiceContext): () => void {
  let isOver = false;
  /** After a breakdown the next service goes on. */
  const removeChatsOf = (canvasId: string) =>
    doInSteps(() => !isOver && removeLeftChats(store, canvasId, FEW));

  const endings = [
    chats(store).onChange((change) => {
      if (change.kind !== "remove") return;
      const { id } = change.previous;
      conversations.get(id)?.close({ event: "chat_deleted", data: {} });
      conversations.delete(id);
    }),
    removedCanvases(store).onChange((change) => {
      if (change.kind !== "put") return;
      const canvasId = change.record.id;
      // Where somebody reads or the assistant writes, nothing more may happen.
      for (const id of [...conversations.keys()]) {
        if (chats(store).get(id)?.canvas_id === canvasId) removeChat(store, id);
      }
      removeChatsOf(canvasId);
    }),
  ];
  for (const { id } of removedCanvases(store).list()) removeChatsOf(id);
  return () => {
    isOver = true;
    for (const end of endings) end();
  };
}
