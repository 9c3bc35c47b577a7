import { newestStepStartMs } from "@/client/chat/activity/elapsed-time";
import { getToolStepLabel } from "@/client/chat/activity/steps/tool-step";
import type { TranscriptStep } from "@/client/chat/activity/transcript-units";

export interface LiveRailStatus {
  /** What the assistant is doing now. */
  readonly label: string;
  readonly startMs: number | undefined;
}

export function liveRailStatus(steps: readonly TranscriptStep[]): LiveRailStatus | undefined {
  const block = steps.at(-1)?.block;
  if (!block) return undefined;
  const label = block.type === "thinking" ? "Thinking" : getToolStepLabel(block);
  return { label, startMs: newestStepStartMs(steps) };
}
