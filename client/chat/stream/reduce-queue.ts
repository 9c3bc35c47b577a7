import type { QueuedMessage } from "@/api/types";
import type { ChatState } from "@/client/chat/store/chat-state";
import {
  findOptimisticCopy,
  removeOptimisticMessage,
  removeQueuedMessage,
} from "@/client/chat/store/optimistic-messages";

interface QueueOptions {
  /** A change of the queue means that it runs again. */
  readonly clearQueueHalt: boolean;
}

/** A message waits, or has stopped waiting. `revealTime` is when a new one may show, 0 for at once. */
export function applyQueuedMessageUpsert(
  before: ChatState,
  entry: QueuedMessage,
  revealTime: number,
  { clearQueueHalt }: QueueOptions,
): ChatState {
  const state = clearQueueHalt && before.queueHaltedAt ? { ...before, queueHaltedAt: null } : before;
  if (entry.status !== "pending") {
    const isLoading = entry.status === "processing" && entry.will_run_agent === true;
    return { ...removeQueuedMessage(state, entry.id), isLoading };
  }

  const copyId = findOptimisticCopy(state, entry.message);
  if (state.messages.some(({ id }) => id === copyId)) {
    return { ...state, isLoading: state.isLoading || entry.will_run_agent === true };
  }

  const isKnown = copyId !== undefined || state.queuedMessages.some(({ id }) => id === entry.id);
  const rest = removeQueuedMessage(copyId ? removeOptimisticMessage(state, copyId) : state, entry.id);
  const earlierTime = rest.queuedMessageRevealAtById[entry.id];
  const isFirst = rest.queuedMessages.length === 0;
  const time = revealTime === 0 || isKnown ? 0 : (earlierTime ?? (isFirst ? revealTime : 0));
  return {
    ...rest,
    queuedMessages: [...rest.queuedMessages, entry].sort(compareInQueue),
    queuedMessageRevealAtById: { ...rest.queuedMessageRevealAtById, [entry.id]: time },
  };
}

function compareInQueue(a: QueuedMessage, b: QueuedMessage): number {
  const byPriority = (b.priority ?? 0) - (a.priority ?? 0);
  return byPriority || Date.parse(a.created_at ?? "") - Date.parse(b.created_at ?? "") || 0;
}
