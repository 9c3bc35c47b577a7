import type { ChatStatusData } from "@/api/types";
import { isLocalMessageId } from "@/client/chat/store/chat-message";
import type { ChatState } from "@/client/chat/store/chat-state";
import { isSyntheticMessageId } from "@/client/chat/store/event-messages";
import { messageRunsAssistant } from "@/client/chat/store/optimistic-messages";

const IDLE = "idle";

/** The assistant works or rests. After an interrupt the chat counts as resting, whatever is still on its way. */
export function applyChatStatus(state: ChatState, { status, waiting_on }: ChatStatusData): ChatState {
  if (state.queueHaltedAt) return atRest(state, false);
  if (status === IDLE) return atRest(state, awaitsAssistant(state));
  const waitingOn = waiting_on ?? null;
  // Views of a chat that goes on as before aren't woken.
  if (state.isLoading && !waitingOn && !state.waitingOn) return state;
  return { ...state, isLoading: true, waitingOn };
}

export function endTurn(state: ChatState): ChatState {
  return { ...applyChatStatus(state, { status: IDLE }), isCompacting: false };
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

function atRest(state: ChatState, isLoading: boolean): ChatState {
  return { ...state, isLoading, isInterrupting: false, pendingMessages: [], waitingOn: null };
}
