/*
 * Prepares a shell tool call for the row that draws it. What is known of the output can come from
 * two places, the call's own tool output or the execution events filed under the block's id, and
 * the tool output is preferred.
 */
import type { ChatToolUseBlock } from "@/client/chat/store/chat-message";
import { ShellCommandRow } from "@/client/chat/stream/shell-command-row";
import { commandOutputSegments } from "@/client/chat/transcript/command-output";
import { isCommandOutput } from "@/client/chat/transcript/tool-output";
import type { ChatTranscriptItem } from "@/client/chat/transcript/transcript-item";

interface ShellStepProps
  extends Pick<
    ChatTranscriptItem,
    "toolOutput" | "executionResultEventsByToolUseId" | "continuesInBackground"
  > {
  readonly block: ChatToolUseBlock;
  readonly done: boolean;
  readonly chatId: string;
  /** Without an icon of its own, as one row among others. */
  readonly muted?: boolean;
}

/** A command that the assistant runs, with what is known of its output. */
export function ShellStep({
  block,
  toolOutput,
  executionResultEventsByToolUseId,
  continuesInBackground,
  done,
  chatId,
  muted = false,
}: ShellStepProps) {
  // Tool output of another kind is treated as absent, so that the execution result can step in.
  const output = isCommandOutput(toolOutput) ? toolOutput : undefined;
  // The two sources are never merged for the segments: they come wholly from one. The command is
  // chosen on its own, so it can still come from the execution result when the tool output has
  // none.
  const result = executionResultEventsByToolUseId?.[block.id];
  return (
    <ShellCommandRow
      block={block}
      segments={commandOutputSegments(output ?? result)}
      command={output?.command ?? result?.command}
      executionId={block.id}
      chatId={chatId}
      done={done}
      keepLive={continuesInBackground}
      icon="IconConsoleSimple"
      hideIcon={muted}
      muted={muted}
    />
  );
}
