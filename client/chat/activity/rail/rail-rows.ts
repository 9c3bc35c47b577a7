import { queryResults } from "@/client/chat/activity/steps/tool-step";
import { isStep, type TranscriptStep } from "@/client/chat/activity/transcript-units";
import type { ResourceEvent } from "@/client/chat/store/chat-state";

export type RailRow =
  | {
      readonly type: "step";
      readonly id: string;
      readonly batchToolUseId: string | undefined;
      readonly node: TranscriptStep;
    }
  /** The results that the calls of a batch found together. */
  | {
      readonly type: "results";
      readonly id: string;
      readonly batchToolUseId: string;
      readonly events: readonly ResourceEvent[];
    };

/** Where a row of a rail stands among those that are seen: its line down to the next row depends on that. */
export interface RailRowPlace {
  readonly isVisible: boolean;
  readonly isLast: boolean;
  readonly nextIsBatched: boolean;
}

/** The steps of a rail in order: what was done while thinking stands beside the thought. */
export function railSteps(items: readonly TranscriptStep[]): TranscriptStep[] {
  return items.flatMap((item) => [item, ...railSteps((item.childItems ?? []).filter(isStep))]);
}

export function buildRailRows(steps: readonly TranscriptStep[]): RailRow[] {
  return steps.flatMap((node, index): RailRow[] => {
    const { id, batchToolUseId } = node;
    const row: RailRow = { type: "step", id, batchToolUseId, node };
    const isEndOfBatch = batchToolUseId && steps[index + 1]?.batchToolUseId !== batchToolUseId;
    const batch = isEndOfBatch ? steps.find((step) => isBatch(step, batchToolUseId)) : undefined;
    const events = queryResults(batch?.resourceEvents);
    if (!batch || !batchToolUseId || events.length === 0) return [row];
    return [row, { type: "results", id: `${batch.id}-results`, batchToolUseId, events }];
  });
}

/** Rows of a batch are seen while it is open. */
export function placeRailRows(rows: readonly RailRow[], openBatches: ReadonlySet<string>): RailRowPlace[] {
  const isVisible = ({ batchToolUseId }: RailRow) => !batchToolUseId || openBatches.has(batchToolUseId);
  let next: RailRow | undefined;
  const places = rows.toReversed().map((row) => {
    const place = { isVisible: isVisible(row), isLast: !next, nextIsBatched: !!next?.batchToolUseId };
    if (place.isVisible) next = row;
    return place;
  });
  return places.toReversed();
}

/** Once the assistant went on to something else a thought is over, whatever its item says. */
export function isStepDone(step: TranscriptStep, isFinal: boolean, isLive: boolean): boolean {
  return !!step.done || !isLive || (step.block.type === "thinking" && !isFinal);
}

function isBatch({ block }: TranscriptStep, id: string): boolean {
  return block.type === "tool_use" && block.name === "batch" && block.id === id;
}
