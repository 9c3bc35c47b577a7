import type { ExternalChannel } from "@/api/types";
import { type DraftKey, getDraft, keepDraft, settleDraft } from "@/client/core/storage/drafts";
import { useDraft } from "@/client/core/ui/use-draft";
import type { StoredSchedule } from "@/client/things/schedule/schedule-trigger";

/** A person's answer to one question so far. Several fields of a form may belong to the same question. */
export interface PromptAnswer {
  readonly text?: string;
  /** Null once somebody has taken the schedule away. */
  readonly schedule?: StoredSchedule | null;
  readonly selectedChannels?: readonly ExternalChannel[];
}

/** The answers by the text of their questions. */
export type PromptAnswers = Readonly<Record<string, PromptAnswer>>;

const NONE: PromptAnswers = {};
const NO_ANSWER: PromptAnswer = {};

const answersKey = (messageId: string): DraftKey => `draft:answers-${messageId}`;

export function getPromptAnswers(messageId: string): PromptAnswers {
  return (getDraft(answersKey(messageId)) as PromptAnswers | null) ?? NONE;
}

export function usePromptAnswer(messageId: string, question: string): PromptAnswer {
  return useDraft(answersKey(messageId), NONE).value[question] ?? NO_ANSWER;
}

export function changePromptAnswer(messageId: string, question: string, changes: PromptAnswer): void {
  const answers = getPromptAnswers(messageId);
  keepDraft(answersKey(messageId), { ...answers, [question]: { ...answers[question], ...changes } });
}

/** Keeps sent answers in sight in their form, until the window closes. */
export function settlePromptAnswers(messageId: string): void {
  settleDraft(answersKey(messageId));
}
