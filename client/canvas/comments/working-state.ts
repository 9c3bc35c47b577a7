/*
 * Derives one short label from a chat's state by checks in order of precedence: halted, waiting,
 * queued, then the newest part of the transcript.
 */
import { liveRailStatus } from "@/client/chat/activity/rail/live-rail-status";
import { groupTranscriptUnits } from "@/client/chat/activity/transcript-units";
import type { ChatState } from "@/client/chat/store/chat-state";
import { chatTranscriptItems } from "@/client/chat/transcript/build-transcript";

const WORKING = "Working";

/** The assistant's present activity in a thread; null while people talk among themselves. */
export function getCommentThreadWorkingState(thread: ChatState): { readonly label: string } | null {
  if (thread.queueHaltedAt) return null;
  if (thread.waitingOn) return { label: thread.waitingOn.label };
  // Not loading yet, a pending message that will run the agent already counts as work.
  if (!thread.isLoading) {
    const isCalled = thread.queuedMessages.some(
      (message) => message.status === "pending" && message.will_run_agent,
    );
    return isCalled ? { label: WORKING } : null;
  }
  // An earlier rail followed by another unit is over, so it gives no label.
  const last = groupTranscriptUnits(chatTranscriptItems(thread)).at(-1);
  const label = last?.kind === "rail" ? liveRailStatus(last.items)?.label : undefined;
  return { label: label ?? WORKING };
}
