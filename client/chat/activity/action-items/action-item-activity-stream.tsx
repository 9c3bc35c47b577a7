/*
 * Connects a subagent's chat stream to the view that displays it. The stream comes from the chat
 * id, while the status line is derived from the interaction, so the two can change independently.
 */
import type { ActionItemInteraction } from "@/api/types";
import { getInteractionProgressText } from "@/client/action-items/activity/interaction-rules";
import { SubagentActivityView } from "@/client/chat/activity/subagents/subagent-activity-view";
import { useChatStream } from "@/client/chat/stream/use-chat-stream";

interface ActionItemActivityStreamProps {
  readonly chatId: string;
  readonly interaction: ActionItemInteraction;
  /**
   * Passed on to the stream hook; the hook is still called when this is false.
   */
  readonly enabled: boolean;
  readonly running: boolean;
}

/** The chat of the agent that carries out a proposed change, followed while `enabled`. */
export function ActionItemActivityStream({
  chatId,
  interaction,
  enabled,
  running,
}: ActionItemActivityStreamProps) {
  const stream = useChatStream(chatId, enabled);
  return (
    <SubagentActivityView
      stream={stream}
      running={running}
      status={statusText(interaction, running)}
      errorTitle="Couldn't load this activity"
      errorSubMessage="Try reconnecting to the change’s chat."
    />
  );
}

/**
 * A finished state wins over the running flag, so a failed attempt reads "Failed" even while its
 * last sign of life is recent.
 */
function statusText(interaction: ActionItemInteraction, running: boolean): string {
  if (interaction.state === "error") return "Failed";
  if (interaction.state === "done") return "Completed";
  // An interaction still marked "running" whose progress is too old arrives here with the flag
  // false and gets "Status unavailable".
  return running ? getInteractionProgressText(interaction) : "Status unavailable";
}
