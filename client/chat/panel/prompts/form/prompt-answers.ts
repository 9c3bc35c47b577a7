import { atom, getDefaultStore } from "jotai";
import { useSyncExternalStore } from "react";
import type { ExternalChannel } from "@/api/types";
import { onSessionChange } from "@/client/core/session/session-change";
import type { StoredSchedule } from "@/client/things/schedule/schedule-trigger";

/** What somebody has answered so far. A form may ask for more than one of them under the same question. */
export interface PromptAnswer {
  readonly text?: string;
  /** Null once somebody has taken the schedule away. */
  readonly schedule?: StoredSchedule | null;
  readonly selectedChannels?: readonly ExternalChannel[];
}

/** By question. */
export type PromptAnswers = Readonly<Record<string, PromptAnswer>>;

/** The answers that weren't sent, by message. They are there for as long as the window is. */
const promptAnswersAtom = atom<Readonly<Record<string, PromptAnswers>>>({});

const NONE: PromptAnswers = {};
const store = getDefaultStore();
const follow = (callback: () => void) => store.sub(promptAnswersAtom, callback);

// Whoever signs in next may read the same chat.
onSessionChange(() => store.set(promptAnswersAtom, {}));

export function getPromptAnswers(messageId: string): PromptAnswers {
  return store.get(promptAnswersAtom)[messageId] ?? NONE;
}

export function usePromptAnswer(messageId: string, question: string): PromptAnswer {
  return useSyncExternalStore(follow, () => getPromptAnswers(messageId)[question] ?? NONE);
}

export function changePromptAnswer(messageId: string, question: string, changes: PromptAnswer): void {
  const answers = getPromptAnswers(messageId);
  const answer = { ...answers[question], ...changes };
  store.set(promptAnswersAtom, (all) => ({ ...all, [messageId]: { ...answers, [question]: answer } }));
}
