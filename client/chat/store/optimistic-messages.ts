import type { QueuedMessage } from "@/api/types";
import { mentionsAssistant } from "@/shared/mentions/mention-tokens";
import { type ChatMessage, isLocalMessageId } from "./chat-message";
import type { ChatState } from "./chat-state";
import { toChatMessageRequest } from "./message-request";

/** How much later than the service's the window's clock may be. */
const CLOCK_DIFFERENCE_MS = 5 * 60_000;

interface Addition {
  readonly state: ChatState;
  /** The message when it was added: it may have stood there from an earlier try. */
  readonly addedMessage: ChatMessage | undefined;
}

/** Shows a message before the service has it: in the transcript, or in the queue while the assistant is busy. */
export function addMessageOptimistically(
  state: ChatState,
  message: ChatMessage | undefined,
  { steer = false }: { readonly steer?: boolean } = {},
): Addition {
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
    if (state.messages.some(({ id }) => id === message.id)) return { state: next, addedMessage: undefined };
    return { state: { ...next, messages: [...state.messages, message] }, addedMessage: message };
  }
  if (state.queuedMessages.some(({ id }) => id === message.id)) {
    return { state: next, addedMessage: undefined };
  }
  const entry = provisionalEntry(message, runsAssistant, steer);
  return {
    state: {
      ...next,
      // It may stand there from a try that failed.
      messages: state.messages.filter(({ id }) => id !== message.id),
      queuedMessages: [...state.queuedMessages, entry],
      queuedMessageRevealAtById: { ...state.queuedMessageRevealAtById, [entry.id]: 0 },
    },
    addedMessage: message,
  };
}

/** Takes back what was shown of a message that the service doesn't have. */
export function removeOptimisticMessage(state: ChatState, messageId: string): ChatState {
  return {
    ...removeQueuedMessage(state, messageId),
    messages: state.messages.filter(({ id }) => id !== messageId),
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
export function messageRunsAssistant(
  { purpose }: Pick<ChatState, "purpose">,
  { content }: ChatMessage,
): boolean {
  return (
    purpose !== "comment_thread" ||
    content.some((block) => block.type === "text" && mentionsAssistant(block.text))
  );
}

/** The message that this window sent and of which the given one is the service's copy: of equal ones the oldest. */
export function findOptimisticCopy(
  messages: readonly ChatMessage[],
  received: ChatMessage,
): ChatMessage | undefined {
  const candidates = messages.filter(({ id, role }) => role === "user" && isLocalMessageId(id));
  if (candidates.length === 0) return undefined;
  const sender = received.invoked_by_user ?? received.user;
  const content = comparableContent(received);
  const receivedAt = Date.parse(received.created_at);
  return candidates.find(
    (own) =>
      (!own.user || !sender || own.user.id === sender.id) &&
      // The same words said long before are another message.
      Date.parse(own.created_at) - receivedAt < CLOCK_DIFFERENCE_MS &&
      comparableContent(own) === content,
  );
}

/** A failed try to send that isn't one any more, because the service has the message. */
export function forgetFailureOf(state: ChatState, messageId: string): ChatState {
  return state.failedMessage?.message?.id === messageId ? { ...state, failedMessage: undefined } : state;
}

/** The assistant answers something earlier: not a message of which only this window knows. */
function isAnswering({ isLoading, failedMessage, messages, pendingMessages }: ChatState): boolean {
  if (!isLoading) return false;
  const unsent = failedMessage?.message?.id;
  return pendingMessages.length > 0 || messages.some(({ id }) => id !== unsent);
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

/** What two forms of one message have in common, whatever order its records list their fields in. */
function comparableContent(message: ChatMessage): string {
  return JSON.stringify(toChatMessageRequest(message), (_, value: unknown) => {
    if (typeof value === "string") return value.trim();
    if (typeof value !== "object" || value === null || Array.isArray(value)) return value;
    return Object.fromEntries(Object.entries(value).sort(([a], [b]) => (a < b ? -1 : 1)));
  });
}
