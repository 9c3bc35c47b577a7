/*
 * Shows one question of an assistant's form and picks the control for its type: a text box, a
 * schedule button or a channel selector with chips. Each control reads its value from the answers
 * kept under the message id and the question text, and writes changes back there, so nothing has
 * to be handed up to the form. The schedule control also stores the assistant's suggestion by
 * itself while the question is open and unanswered.
 */
import { useEffect, useId, useState } from "react";
import type { ExternalChannelType } from "@/api/types";
import type { PromptType } from "@/client/chat/transcript/transcript-item";
import { getChannelTypeLabel } from "@/client/kit/forms/channel-types";
import { Textarea } from "@/client/kit/forms/textarea";
import { AgentChannelChips } from "@/client/things/automation/channels/agent-channel-chips";
import { AgentChannelSelector } from "@/client/things/automation/channels/agent-channel-selector";
import { AddScheduleButton } from "./add-schedule-button";
import { changePromptAnswer, usePromptAnswer } from "./prompt-answers";
import { suggestedSchedule } from "./suggested-schedule";

interface AgentPromptFieldProps {
  /**
   * A submit entry asks nothing, so the form draws it itself. Whatever is neither "text" nor
   * "schedule" is passed on as a channel type.
   */
  readonly promptType: Exclude<PromptType, "submit">;
  readonly question: string;
  /** The recurrence rule of the schedule that the assistant suggests. */
  readonly rruleExpression?: string | undefined;
  readonly messageId: string;
  /** Only the newest questions can be answered. */
  readonly isLastAgentTextMessage: boolean;
}

/** One question with what takes its answer. */
export function AgentPromptField({ promptType, question, ...input }: AgentPromptFieldProps) {
  const labelId = useId();
  const place = { question, labelId, ...input };
  return (
    <div className="flex flex-col gap-1">
      {question && (
        <p id={labelId} className="posthog-sensitive wrap-anywhere text-sm">
          {question}
        </p>
      )}
      {promptType === "text" && <TextAnswer {...place} />}
      {promptType === "schedule" && <ScheduleAnswer {...place} />}
      {promptType !== "text" && promptType !== "schedule" && (
        <ChannelsAnswer {...place} channelType={promptType} />
      )}
    </div>
  );
}

interface AnswerProps extends Omit<AgentPromptFieldProps, "promptType"> {
  readonly labelId: string;
}

function TextAnswer({ question, labelId, messageId, isLastAgentTextMessage }: AnswerProps) {
  // The empty default keeps the text box controlled from its first render, before any answer is
  // stored.
  const { text = "" } = usePromptAnswer(messageId, question);
  return (
    <Textarea
      aria-labelledby={labelId}
      analyticsId="agent-prompt-text-input"
      analyticsCategory="agent-prompt"
      rows={1}
      className="posthog-sensitive"
      disabled={!isLastAgentTextMessage}
      value={text}
      onChange={({ currentTarget }) => changePromptAnswer(messageId, question, { text: currentTarget.value })}
    />
  );
}

function ScheduleAnswer({
  question,
  labelId,
  rruleExpression,
  messageId,
  isLastAgentTextMessage,
}: AnswerProps) {
  const { schedule } = usePromptAnswer(messageId, question);
  // Worked out once per mount: the result depends on the current time and is a new object on each
  // call, so computing it while rendering would give the effect below a changed dependency every
  // time.
  const [suggestion] = useState(() => (rruleExpression ? suggestedSchedule(rruleExpression) : undefined));
  // Undefined means nobody has answered yet, while null means the schedule was taken away.
  // Treating null as unanswered would put the suggestion back after somebody cleared it.
  const isUnanswered = schedule === undefined && isLastAgentTextMessage;
  // It is sent with the others, also when nobody touches it.
  useEffect(() => {
    if (isUnanswered && suggestion) changePromptAnswer(messageId, question, { schedule: suggestion });
  }, [isUnanswered, suggestion, messageId, question]);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's look.
    <div role="group" aria-labelledby={labelId} className="flex">
      <AddScheduleButton
        existingSchedule={(schedule === undefined ? suggestion : schedule) ?? undefined}
        onScheduleChange={(next) => changePromptAnswer(messageId, question, { schedule: next ?? null })}
        disabled={!isLastAgentTextMessage}
      />
    </div>
  );
}

interface ChannelsAnswerProps extends AnswerProps {
  readonly channelType: ExternalChannelType;
}

function ChannelsAnswer({
  question,
  labelId,
  messageId,
  isLastAgentTextMessage,
  channelType,
}: ChannelsAnswerProps) {
  // The list belongs to the question, not to this control, so it can hold channels of other types
  // that another field of the same question added.
  const { selectedChannels = [] } = usePromptAnswer(messageId, question);
  const channels = selectedChannels.filter(({ type }) => type === channelType);
  // Takes the full list, since the stored one is replaced as a whole. If a Slack channel and a
  // GitHub repo are stored, adding a second Slack channel from the filtered list would drop the
  // repo.
  const change = (next: typeof selectedChannels) =>
    changePromptAnswer(messageId, question, { selectedChannels: next });
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's look.
    <div role="group" aria-labelledby={labelId} className="flex flex-wrap items-center gap-1.5">
      <AgentChannelSelector
        selectedChannels={channels}
        onAddChannel={(channel) => change([...selectedChannels, channel])}
        label={`Add ${getChannelTypeLabel(channelType)}`}
        allowedChannelTypes={[channelType]}
        defaultChannelType={channelType}
        disabled={!isLastAgentTextMessage}
      />
      <AgentChannelChips
        channels={channels}
        {...(isLastAgentTextMessage && {
          // Without this handler the chips are only shown. Spreading false adds no prop.
          onRemoveChannel: ({ origin_id }) =>
            change(selectedChannels.filter((channel) => channel.origin_id !== origin_id)),
        })}
      />
    </div>
  );
}
