/*
 * Shows a task given to a subagent in one of three ways. Until the tool output names a subagent
 * chat there is only a label; after that, the user id in the output decides between a live view
 * for the person who started it and a notice for everybody else. Both of these open from the same
 * kind of row, each with its own open state.
 */
import { useState } from "react";
import type { SubagentChatOutput } from "@/api/types";
import { DisclosureToolRow } from "@/client/chat/activity/steps/disclosure-tool-row";
import { getToolStepLabel } from "@/client/chat/activity/steps/tool-step";
import { WorkLabel } from "@/client/chat/activity/steps/work-label";
import type { ChatToolUseBlock } from "@/client/chat/store/chat-message";
import { useChatStream } from "@/client/chat/stream/use-chat-stream";
import type { ToolOutputRecord } from "@/client/chat/transcript/transcript-item";
import { useSession } from "@/client/core/session/session";
import { SubagentActivityView } from "./subagent-activity-view";
import { SubagentPrivacyNotice } from "./subagent-privacy-notice";

interface SubagentToolRowProps {
  readonly block: ChatToolUseBlock;
  readonly toolOutput?: ToolOutputRecord | undefined;
  readonly done: boolean;
}

/** A task that the assistant gave to another one. Whoever started it can watch it work. */
export function SubagentToolRow({ block, toolOutput, done }: SubagentToolRowProps) {
  const { user } = useSession();
  const label = getToolStepLabel(block);
  if (toolOutput?.type !== "subagent_chat") return <WorkLabel isRunning={!done}>{label}</WorkLabel>;
  // With no known user the id is undefined and doesn't match an owner's, so the notice is shown.
  // This choice comes before the chat stream hook, which only OwnSubagent calls.
  if (toolOutput.user_id !== user?.id) {
    return <OthersSubagent label={label} done={done} ownerId={toolOutput.user_id} />;
  }
  // The key ties the component to one chat: another chat id mounts it anew, closed and with fresh
  // hook state, instead of carrying over what belonged to the earlier chat.
  return <OwnSubagent key={toolOutput.chat_id} label={label} chatId={toolOutput.chat_id} />;
}

interface OthersSubagentProps {
  readonly label: string;
  readonly done: boolean;
  readonly ownerId: SubagentChatOutput["user_id"];
}

/**
 * No stream is opened here, so whether the task runs is taken from the tool call's done flag.
 */
function OthersSubagent({ label, done, ownerId }: OthersSubagentProps) {
  const [isExpanded, setIsExpanded] = useState(false);
  return (
    <DisclosureToolRow
      label={label}
      expanded={isExpanded}
      onToggle={() => setIsExpanded(!isExpanded)}
      running={!done}
      analyticsId="subagent-tool-toggle"
    >
      <SubagentPrivacyNotice ownerId={ownerId} />
    </DisclosureToolRow>
  );
}

interface OwnSubagentProps {
  readonly label: string;
  readonly chatId: SubagentChatOutput["chat_id"];
}

function OwnSubagent({ label, chatId }: OwnSubagentProps) {
  const [isExpanded, setIsExpanded] = useState(false);
  // The hook is called on every render, as React requires, and is told through its second argument
  // whether the row is open. The running state comes from this stream and not from the tool call,
  // which suits a row that shimmers only while open.
  const stream = useChatStream(chatId, isExpanded);
  return (
    <DisclosureToolRow
      label={label}
      expanded={isExpanded}
      onToggle={() => setIsExpanded(!isExpanded)}
      running={stream.state.isLoading}
      analyticsId="subagent-tool-toggle"
    >
      <SubagentActivityView stream={stream} />
    </DisclosureToolRow>
  );
}
