import type { ChatStatusData } from "@/api/types";
import type { ChatState } from "@/client/chat/store/chat-state";
import { awaitsAssistant } from "@/client/chat/store/optimistic-messages";

const IDLE = "idle";

/** The assistant works or rests. After an interrupt the chat counts as resting, whatever is still on its way. */
export function applyChatStatus(state: ChatState, { status, waiting_on }: ChatStatusData): ChatState {
  const isAtWork = status !== IDLE;
  if (state.queueHaltedAt) return { ...withoutWork(state), isLoading: false, isAtWork };
  if (!isAtWork) return { ...withoutWork(state), isLoading: awaitsAssistant(state), isAtWork };
  const waitingOn = waiting_on ?? null;
  // Views of a chat that goes on as before aren't woken.
  if (state.isLoading && state.isAtWork !== false && !waitingOn && !state.waitingOn) return state;
  return { ...state, isLoading: true, isAtWork, waitingOn };
}

export function endTurn(state: ChatState): ChatState {
  return { ...applyChatStatus(state, { status: IDLE }), isCompacting: false };
}

function withoutWork(state: ChatState): ChatState {
  return { ...state, isInterrupting: false, pendingMessages: [], waitingOn: null };
}
