import { formatChannelName, getChannelTypeLabel } from "@/client/kit/forms/channel-types";
import { describeSchedule } from "@/client/things/schedule/describe-schedule";
import type { PromptAnswer, PromptAnswers } from "./prompt-answers";

interface ReplyOptions {
  readonly use24h: boolean;
  /** The questions of the form in view. Their answers come last, in this order. */
  readonly questions?: readonly string[];
}

/** Says something to the assistant even when nothing was asked or answered. */
const NO_ANSWERS = "Please continue.";

/** The answers to a form as one message, which people read too. */
export function composePromptReply(answers: PromptAnswers, { use24h, questions = [] }: ReplyOptions): string {
  const earlier = Object.keys(answers).filter((question) => !questions.includes(question));
  const replies = [...earlier, ...new Set(questions)].flatMap((question) => {
    const answer = describeAnswer(answers[question] ?? {}, use24h);
    return answer ? [`${question}\n${answer}`.trim()] : [];
  });
  return replies.join("\n\n") || NO_ANSWERS;
}

function describeAnswer({ text, schedule, selectedChannels = [] }: PromptAnswer, use24h: boolean): string {
  const zone = schedule?.timezone ? ` (${schedule.timezone})` : "";
  const when = schedule ? describeSchedule(schedule, use24h) + zone : "";
  const where = selectedChannels
    .map((channel) => `${getChannelTypeLabel(channel.type)} ${formatChannelName(channel)}`)
    .join(", ");
  return [text?.trim(), when, where].filter(Boolean).join("\n");
}
