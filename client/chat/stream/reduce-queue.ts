import type { QueuedMessage } from "@/api/types";
import { isLocalMessageId } from "@/client/chat/store/chat-message";
import type { ChatState } from "@/client/chat/store/chat-state";
import {
  findOptimisticCopy,
  forgetFailureOf,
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

  const replaced = findReplaced(state, entry);
  if (!replaced && findOptimisticCopy(state.messages, entry.message)) {
    return { ...state, isLoading: state.isLoading || entry.will_run_agent === true };
  }

  const rest = replaced ? removeQueuedMessage(state, replaced.id) : state;
  const earlierTime = rest.queuedMessageRevealAtById[entry.id];
  const isFirst = rest.queuedMessages.length === 0;
  const time = revealTime === 0 || replaced ? 0 : (earlierTime ?? (isFirst ? revealTime : 0));
  const next: ChatState = {
    ...rest,
    queuedMessages: [...rest.queuedMessages, entry].sort(compareInQueue),
    queuedMessageRevealAtById: { ...rest.queuedMessageRevealAtById, [entry.id]: time },
  };
  return replaced ? forgetFailureOf(next, replaced.id) : next;
}

/** The same entry as it was, or the one that this window made for the message when it was sent. */
function findReplaced({ queuedMessages }: ChatState, entry: QueuedMessage): QueuedMessage | undefined {
  const known = queuedMessages.find(({ id }) => id === entry.id);
  if (known) return known;
  const own = queuedMessages.filter(({ id }) => isLocalMessageId(id));
  const copy = findOptimisticCopy(
    own.map(({ message }) => message),
    entry.message,
  );
  return own.find(({ message }) => message === copy);
}

function compareInQueue(a: QueuedMessage, b: QueuedMessage): number {
  const byPriority = (b.priority ?? 0) - (a.priority ?? 0);
  return byPriority || Date.parse(a.created_at ?? "") - Date.parse(b.created_at ?? "") || 0;
}
