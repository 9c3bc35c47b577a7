/*
 * Turns a press on an option into the next list of values, and converts that list to and from the
 * comma-joined answer.
 */
import type { OnboardingAnswer, OnboardingQuestion } from "@/api/types";

/** The chosen values of one question, the newest last. */
export type ChosenValues = readonly string[];

type Choice = Pick<OnboardingQuestion, "allows_multiple_answers">;

export function chooseValue(question: Choice, chosen: ChosenValues, value: string): ChosenValues {
  if (!question.allows_multiple_answers) return [value];
  return chosen.includes(value) ? chosen.filter((other) => other !== value) : [...chosen, value];
}

export function answerOf(chosen: ChosenValues): string {
  return chosen.join(",");
}

/**
 * Splitting an empty string would give one empty value, so an empty answer becomes no values.
 */
export function valuesOf(answer: OnboardingAnswer["answer"] | undefined): ChosenValues {
  return answer ? answer.split(",") : [];
}
