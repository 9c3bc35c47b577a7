/*
 * Changes, withdraws or sends ahead messages that wait for the assistant. Each operation begins
 * with waitingMessage, which checks the chat, finds the message in the conversation's queue and
 * returns allow, the test whether this user may do a given thing with it now. Changes replace the
 * queued record through the conversation.
 */
import { openConversation } from "../assistant/conversation";
import { notFound, ServiceError } from "../contract/service-error";
import type { AllowedAction, QueuedMessageRecord } from "../records/queued-messages";
import { chatFor } from "../rights/chats";
import { preparePost } from "./chat-messages";
import { type OperationRequest, operations } from "./operations";

export const chatQueue = operations({
  updateQueuedMessage(request) {
    const { conversation, message, allow, chat } = waitingMessage(request);
    // Comes before preparePost, which may share the canvas: an edit that isn't allowed must not do
    // so.
    allow("edit");
    const { content, tellReaders } = preparePost(request, chat);
    // Model and mode keep their former values only if they are left out; a null that is sent
    // replaces them.
    const { model = message.model, mode = message.mode } = request.body;
    conversation.queue.put({ ...message, content, model, mode, updated_at: request.service.clock.iso() });
    tellReaders();
    return { data: null };
  },

  deleteQueuedMessage(request) {
    const { conversation, message, allow } = waitingMessage(request);
    allow("delete");
    conversation.queue.withdraw(message);
    return { data: null };
  },

  actOnQueuedMessage(request) {
    const { conversation, message, allow } = waitingMessage(request);
    const { action } = request.path;
    // The queue takes whole records, so the old one is spread first and the changes over it.
    const change = (changes: Partial<QueuedMessageRecord>, each = message) =>
      conversation.queue.put({ ...each, ...changes, updated_at: request.service.clock.iso() });

    if (action === "skip_responses_through") {
      const waiting = conversation.queue.list();
      // Includes the message itself: if it stands third, index 2 + 1 takes the first three.
      const through = waiting.slice(0, waiting.findIndex(({ id }) => id === message.id) + 1);
      for (const each of through) {
        // Messages that can't be skipped are passed over silently, unlike in the other actions,
        // where allow throws a 409.
        if (conversation.queue.allowed(each, request.user).has("skip_response"))
          change({ response_skipped: true }, each);
      }
      return { data: null };
    }
    allow(action);
    switch (action) {
      case "force_send":
      case "interrupt":
        conversation.sendNow(message, request.user, { interrupt: action === "interrupt" });
        break;
      case "steer":
      case "unsteer":
        change({ run_policy: action === "steer" ? "steer" : "queue" });
        break;
      case "skip_response":
      case "restore_response":
        change({ response_skipped: action === "skip_response" });
    }
    return { data: null };
  },
});

type QueueOperation = "updateQueuedMessage" | "deleteQueuedMessage" | "actOnQueuedMessage";

function waitingMessage({ user, path, store, service }: OperationRequest<QueueOperation>) {
  const chat = chatFor(store, user, path.chat_id);
  const conversation = openConversation(service, chat);
  // A message that has left the queue, perhaps because its turn came, is answered as "not found".
  const message = conversation.queue.list().find(({ id }) => id === path.queued_message_id);
  if (!message) throw notFound("Waiting message");
  return {
    chat,
    conversation,
    message,
    allow(action: AllowedAction) {
      if (conversation.queue.allowed(message, user).has(action)) return;
      throw new ServiceError(409, "This can't be done with the message right now");
    },
  };
}
