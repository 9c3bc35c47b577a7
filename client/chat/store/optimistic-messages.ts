import type { QueuedMessage } from "@/api/types";
import { mentionsAssistant } from "@/shared/mentions/mention-tokens";
import { type ChatMessage, isLocalMessageId } from "./chat-message";
import type { ChatState, UnsentMessage } from "./chat-state";
import { isSyntheticMessageId } from "./event-messages";

interface Addition {
  readonly state: ChatState;
  readonly addedMessage: ChatMessage | undefined;
}

/** Shows a message before the service has it: in the transcript, or in the queue while the assistant is busy. */
export function addMessageOptimistically(
  before: ChatState,
  message: ChatMessage | undefined,
  { steer = false }: { readonly steer?: boolean } = {},
): Addition {
  // It may stand there from an earlier try.
  const state = message ? removeOptimisticMessage(before, message.id) : before;
  const runsAssistant = !message || messageRunsAssistant(state, message);
  const mustQueue = !state.queueHaltedAt && (state.queuedMessages.length > 0 || isAnswering(state));
  const next: ChatState = {
    ...state,
    isLoading: runsAssistant || (mustQueue && state.isLoading),
    // A reply goes on growing while something waits for its end.
    pendingMessages: mustQueue ? state.pendingMessages : [],
    failedMessage: undefined,
    queueHaltedAt: null,
  };
  if (!message) return { state: next, addedMessage: undefined };
  if (!mustQueue) {
    return { state: { ...next, messages: [...state.messages, message] }, addedMessage: message };
  }
  const entry = provisionalEntry(message, runsAssistant, steer);
  return {
    state: {
      ...next,
      queuedMessages: [...state.queuedMessages, entry],
      queuedMessageRevealAtById: { ...state.queuedMessageRevealAtById, [entry.id]: 0 },
    },
    addedMessage: message,
  };
}

/** Takes a message that the service didn't take out of the conversation, for another try. */
export function keepAsUnsent(state: ChatState, unsent: UnsentMessage): ChatState {
  const others = removeOptimisticMessage(state, unsent.message.id);
  return { ...others, unsentMessages: [...others.unsentMessages, unsent] };
}

/** Takes back what is shown of a message that this window sent or tried to send. */
export function removeOptimisticMessage(state: ChatState, messageId: string): ChatState {
  return {
    ...removeQueuedMessage(state, messageId),
    messages: state.messages.filter(({ id }) => id !== messageId),
    unsentMessages: state.unsentMessages.filter(({ message }) => message.id !== messageId),
  };
}

export function removeQueuedMessage(state: ChatState, id: string): ChatState {
  if (!state.queuedMessages.some((entry) => entry.id === id)) return state;
  const { [id]: _, ...revealTimes } = state.queuedMessageRevealAtById;
  return {
    ...state,
    queuedMessages: state.queuedMessages.filter((entry) => entry.id !== id),
    queuedMessageRevealAtById: revealTimes,
  };
}

/** In comments people talk among themselves, until they call the assistant. */
function messageRunsAssistant({ purpose }: Pick<ChatState, "purpose">, { content }: ChatMessage): boolean {
  return (
    purpose !== "comment_thread" ||
    content.some((block) => block.type === "text" && mentionsAssistant(block.text))
  );
}

/** Something was sent that the assistant hasn't taken up yet. */
export function awaitsAssistant(state: ChatState): boolean {
  const last = state.messages.findLast(({ id }) => !isSyntheticMessageId(id));
  const isSending =
    !state.failedMessage &&
    last?.role === "user" &&
    isLocalMessageId(last.id) &&
    messageRunsAssistant(state, last);
  return (
    isSending ||
    state.queuedMessages.some((entry) => entry.status === "pending" && entry.will_run_agent === true)
  );
}

/** The id under which this window shows a message of which the given one is the service's copy. */
export function findOptimisticCopy(
  { messages, queuedMessages, unsentMessages }: ChatState,
  { idempotency_key: key, queued_message_id: queuedId }: ChatMessage,
): string | undefined {
  const isOwn = ({ id }: { readonly id: string }) => id === key;
  if (key && (messages.some(isOwn) || queuedMessages.some(isOwn))) return key;
  if (key && unsentMessages.some(({ message }) => isOwn(message))) return key;
  // One that was sent on from the queue stands in the transcript under an id of its own.
  const isSentOn = (own: ChatMessage) => own.queued_message_id === queuedId && isLocalMessageId(own.id);
  return queuedId ? messages.find(isSentOn)?.id : undefined;
}

/** Whether the assistant still answers an earlier message. */
function isAnswering({ isLoading, messages, pendingMessages }: ChatState): boolean {
  return isLoading && (messages.length > 0 || pendingMessages.length > 0);
}

function provisionalEntry(message: ChatMessage, runsAssistant: boolean, steer: boolean): QueuedMessage {
  return {
    id: message.id,
    transport_type: "korvel",
    status: "pending",
    run_policy: steer && runsAssistant ? "steer" : "queue",
    priority: 0,
    will_run_agent: runsAssistant,
    response_skipped: false,
    created_at: message.created_at,
    updated_at: message.created_at,
    user: message.user ?? null,
    invoked_by_user: null,
    message,
    can_edit: false,
    can_delete: false,
    can_force_send: false,
    can_interrupt: false,
    can_skip_response: false,
    can_restore_response: false,
    can_steer: false,
    can_unsteer: false,
  };
}
