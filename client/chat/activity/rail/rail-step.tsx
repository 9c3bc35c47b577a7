/*
 * Turns one row of a rail into a frame with its content. The joint results of a batch are drawn
 * directly, while a real step goes to StepContent, which picks the view by the type of the block
 * and then by the tool. Whether the step is over is decided by the caller and handed down, so each
 * view shows the same state.
 */
import { memo } from "react";
import { ResourceResultsSummary } from "@/client/chat/activity/results/resource-results-summary";
import { ShellStep } from "@/client/chat/activity/steps/shell-step";
import { ToggleLine } from "@/client/chat/activity/steps/toggle-line";
import { getToolStepLabel, isShellStep, stepIcon } from "@/client/chat/activity/steps/tool-step";
import { WorkLabel } from "@/client/chat/activity/steps/work-label";
import { SubagentToolRow } from "@/client/chat/activity/subagents/subagent-tool-row";
import { ThinkingBlock } from "@/client/chat/activity/thinking/thinking-block";
import type { TranscriptStep } from "@/client/chat/activity/transcript-units";
import type { ChatToolUseBlock } from "@/client/chat/store/chat-message";
import { countOf } from "@/client/core/format/words";
import type { RailRow, RailRowPlace } from "./rail-rows";
import { RailStepFrame } from "./rail-step-frame";
import { ToolStepSummary } from "./tool-step-summary";

/** The row that opens and closes the tool calls of one batch. */
export interface BatchDisclosure {
  /**
   * Counts the calls alone, without the row of joint results.
   */
  readonly count: number;
  readonly expanded: boolean;
  /** The element ids of the batch's rows, for screen readers. */
  readonly controls: string;
  readonly onToggle: () => void;
}

interface RailStepProps extends RailRowPlace {
  /**
   * Differs from the id of the row: it carries a prefix of its rail and must match the ids in the
   * `controls` of the batch.
   */
  readonly elementId: string;
  readonly row: RailRow;
  readonly done: boolean;
  readonly chatId: string;
  /**
   * Left undefined for a row that no other row names as its batch.
   */
  readonly batchDisclosure?: BatchDisclosure | undefined;
}

/** One row of a rail. It rests while its step doesn't change. */
export const RailStep = memo(function RailStep({
  elementId,
  row,
  done,
  chatId,
  batchDisclosure,
  ...place
}: RailStepProps) {
  // A results row always carries the id of its batch, so it is indented along with the calls.
  const frame = { ...place, id: elementId, isBatched: !!row.batchToolUseId };
  // Has to come first: a results row has no node, which everything below reads.
  if (row.type === "results") {
    return (
      <RailStepFrame {...frame} icon="IconMagnifyingGlass">
        <ResourceResultsSummary events={row.events} countOnly />
      </RailStepFrame>
    );
  }
  return (
    <RailStepFrame {...frame} icon={stepIcon(row.node)} isError={row.node.isError}>
      <StepContent step={row.node} done={done} chatId={chatId} batchDisclosure={batchDisclosure} />
    </RailStepFrame>
  );
});

interface StepContentProps extends Pick<RailStepProps, "done" | "chatId" | "batchDisclosure"> {
  readonly step: TranscriptStep;
}

function StepContent({ step, done, chatId, batchDisclosure }: StepContentProps) {
  const { block } = step;
  // Thoughts leave here, so the checks below can rely on a tool call with a name.
  if (block.type === "thinking") {
    return <ThinkingBlock railMode content={block} done={done} messageId={step.id} chatId={chatId} />;
  }
  if (isShellStep(step)) return <ShellStep {...step} block={block} done={done} chatId={chatId} muted />;
  if (block.name === "subagent") {
    return <SubagentToolRow block={block} toolOutput={step.toolOutput} done={done} />;
  }
  // Decided by the disclosure and not by the tool's name, so a batch without rows of its own falls
  // through to the plain summary.
  if (batchDisclosure) return <BatchToolToggle {...batchDisclosure} block={block} done={done} />;
  return <ToolStepSummary block={block} resourceEvents={step.resourceEvents} done={done} />;
}

interface BatchToolToggleProps extends BatchDisclosure {
  readonly block: ChatToolUseBlock;
  readonly done: boolean;
}

/**
 * Count is taken out because it is shown here; what remains in `toggle` is just what ToggleLine
 * needs to open and close.
 */
function BatchToolToggle({ block, done, count, ...toggle }: BatchToolToggleProps) {
  return (
    <ToggleLine {...toggle} analyticsId="batch-tool-toggle">
      <WorkLabel isRunning={!done}>{getToolStepLabel(block)}</WorkLabel>
      <span className="ml-1 shrink-0 text-placeholder tabular-nums">{countOf(count, "call")}</span>
    </ToggleLine>
  );
}
