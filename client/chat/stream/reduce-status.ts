import type { ChatStatusData, ChatStreamErrorData } from "@/api/types";
import type { ChatState } from "@/client/chat/store/chat-state";
import { awaitsAssistant } from "@/client/chat/store/optimistic-messages";

const IDLE = "idle";

/** The assistant works or rests. After an interrupt the chat counts as resting, whatever is still on its way. */
export function applyChatStatus(before: ChatState, { status, waiting_on }: ChatStatusData): ChatState {
  const isAtWork = status !== IDLE;
  const state = isAtWork ? withEarlierFailure(before) : before;
  if (state.queueHaltedAt) return { ...withoutWork(state), isLoading: false, isAtWork };
  if (!isAtWork) return { ...withoutWork(state), isLoading: awaitsAssistant(state), isAtWork };
  const waitingOn = waiting_on ?? null;
  // Views of a chat that goes on as before aren't woken.
  if (state.isLoading && state.isAtWork !== false && !waitingOn && !state.waitingOn) return state;
  return { ...state, isLoading: true, isAtWork, waitingOn };
}

/** Ends the assistant's turn. Failures from before it no longer count. */
export function endTurn(before: ChatState): ChatState {
  const state = before.failedMessage?.isEarlier ? withoutFailure(before) : before;
  return { ...applyChatStatus(state, { status: IDLE }), isCompacting: false };
}

export function failTurn(state: ChatState, { message, code }: ChatStreamErrorData): ChatState {
  const failedMessage = { wasPersisted: true, errorMessage: message, errorCode: code ?? null };
  return { ...state, failedMessage, isLoading: false };
}

export function withoutFailure(state: ChatState): ChatState {
  return state.failedMessage ? { ...state, failedMessage: undefined } : state;
}

/** Whoever reads why there was no answer goes on reading while the assistant turns to the next question. */
function withEarlierFailure(state: ChatState): ChatState {
  const failure = state.failedMessage;
  if (!failure || failure.isEarlier) return state;
  return { ...state, failedMessage: { ...failure, isEarlier: true } };
}

function withoutWork(state: ChatState): ChatState {
  return { ...state, isInterrupting: false, pendingMessages: [], waitingOn: null };
}
