/*
 * Draws one tool call with its state and its findings. Shell calls leave early for their own view;
 * the others get a status glyph beside a label or an activated skill, and below it a summary of
 * any query results. The skill and the results are both read from the same resource events, so one
 * call can show both.
 */
import { ResourceResultsSummary } from "@/client/chat/activity/results/resource-results-summary";
import { SkillActivated } from "@/client/chat/activity/results/skill-activated";
import type { ChatToolUseBlock } from "@/client/chat/store/chat-message";
import type { ChatTranscriptItem } from "@/client/chat/transcript/transcript-item";
import { Icon } from "@/client/kit/icons/icon";
import { ShellStep } from "./shell-step";
import { getToolStepLabel, isShellStep, queryResults, skillEvent } from "./tool-step";
import { WorkLabel } from "./work-label";

interface ToolCallRowProps extends Pick<ChatTranscriptItem, ToolCallField> {
  readonly block: ChatToolUseBlock;
  readonly chatId: string;
}

/**
 * The transcript item fields that a tool row reads. ChatToolUseItem picks its props by the same
 * list, so a field added here reaches the row through its spread.
 */
export type ToolCallField =
  | "done"
  | "isError"
  | "resourceEvents"
  | "executionResultEventsByToolUseId"
  | "toolOutput"
  | "continuesInBackground";

/** One tool call outside a rail: how it stands, and what it found. */
export function ToolCallRow({ chatId, ...call }: ToolCallRowProps) {
  const { block, done = false, isError = false, resourceEvents } = call;
  // A failed bash call without command output doesn't pass this test and goes on below, where it
  // gets the failure glyph.
  if (isShellStep(call)) return <ShellStep {...call} done={done} chatId={chatId} />;

  const skill = skillEvent(resourceEvents);
  const results = queryResults(resourceEvents);
  return (
    <div className="min-w-0 text-secondary-foreground text-sm">
      <div className="flex min-w-0 items-center gap-2">
        <StatusGlyph isRunning={!done} isError={isError} isSkill={!!skill} />
        {done && skill ? (
          <SkillActivated event={skill} />
        ) : (
          <WorkLabel isRunning={!done}>{getToolStepLabel(block)}</WorkLabel>
        )}
      </div>
      {results.length > 0 && (
        <div className="mt-1 pl-6">
          <ResourceResultsSummary events={results} />
        </div>
      )}
    </div>
  );
}

interface StatusGlyphProps {
  readonly isRunning: boolean;
  readonly isError: boolean;
  readonly isSkill: boolean;
}

/**
 * The order decides which state wins: running hides an earlier error, and an error hides the skill
 * icon. Only the failure icon has a label here, as the others stand beside words that tell the
 * state.
 */
function StatusGlyph({ isRunning, isError, isSkill }: StatusGlyphProps) {
  if (isRunning) return <Icon name="IconLoader" className="shrink-0 animate-spin text-icon-stroke" />;
  if (isError)
    return <Icon name="IconCrossLarge" aria-label="Failed" className="shrink-0 text-destructive" />;
  return (
    <Icon name={isSkill ? "IconBuildingBlocks" : "IconCheckmark2"} className="shrink-0 text-icon-stroke" />
  );
}
