/*
 * Chooses how a tool call reads in a rail. Results without a skill share one summary with the
 * label; otherwise the label or the skill has a line of its own, with any results below it.
 */
import { ResourceResultsSummary } from "@/client/chat/activity/results/resource-results-summary";
import { SkillActivated } from "@/client/chat/activity/results/skill-activated";
import { getToolStepLabel, queryResults, skillEvent } from "@/client/chat/activity/steps/tool-step";
import { WorkLabel } from "@/client/chat/activity/steps/work-label";
import type { ChatToolUseBlock } from "@/client/chat/store/chat-message";
import type { ResourceEvent } from "@/client/chat/store/chat-state";

interface ToolStepSummaryProps {
  readonly block: ChatToolUseBlock;
  readonly resourceEvents: readonly ResourceEvent[] | undefined;
  readonly done: boolean;
}

/** A tool call and its results as a row of a rail. */
export function ToolStepSummary({ block, resourceEvents, done }: ToolStepSummaryProps) {
  const label = getToolStepLabel(block);
  const results = queryResults(resourceEvents);
  const skill = skillEvent(resourceEvents);
  if (!skill && results.length > 0) {
    return <ResourceResultsSummary events={results} label={label} isRunning={!done} />;
  }
  // Reached with a skill or without results. The skill takes the place of the label only once the
  // call is done; until then the label shows as running.
  return (
    <>
      <div className="flex min-w-0">
        {done && skill ? <SkillActivated event={skill} /> : <WorkLabel isRunning={!done}>{label}</WorkLabel>}
      </div>
      {results.length > 0 && <ResourceResultsSummary events={results} />}
    </>
  );
}
