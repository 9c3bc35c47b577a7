import { newestStepStartMs } from "@/client/chat/activity/elapsed-time";
import { getToolStepLabel } from "@/client/chat/activity/steps/tool-step";
import type { TranscriptStep } from "@/client/chat/activity/transcript-units";

export interface LiveRailStatus {
  /** What the assistant is doing now, in a few words. */
  readonly label: string;
  readonly startMs: number | undefined;
}

export function liveRailStatus(steps: readonly TranscriptStep[]): LiveRailStatus | undefined {
  // The calls of a batch run side by side: together they are what the batch says.
  const block = steps.findLast(({ batchToolUseId }) => !batchToolUseId)?.block;
  if (!block) return undefined;
  const label = block.type === "thinking" ? "Thinking" : getToolStepLabel(block);
  return { label, startMs: newestStepStartMs(steps) };
}
