/*
 * Keeps what people answer to a fixed list of questions, and judges whether an answer fits its
 * question. An answer is a single string in which several option values are joined by commas, and
 * it is stored as it came. Storing doesn't check it: `storeOnboardingAnswer` never calls
 * `isOnboardingAnswer`, so that is left to the caller.
 */
import type { OnboardingAnswer, OnboardingQuestion } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/** What somebody new is asked. The label of a role becomes their title. */
export const onboardingQuestions: readonly OnboardingQuestion[] = [
  {
    question_name: "role",
    title: "What is your role?",
    allows_multiple_answers: true,
    options: [
      { value: "product", label: "Product", icon: "IconLightbulb" },
      { value: "engineering", label: "Engineering", icon: "IconCode" },
      { value: "design", label: "Design", icon: "IconPalette" },
      { value: "sales", label: "Sales", icon: "IconHandshake" },
      { value: "customer_success", label: "Customer Success", icon: "IconLifebuoy" },
      { value: "operations", label: "Operations", icon: "IconSliders" },
    ],
  },
  {
    question_name: "first_help",
    title: "What should Korvel help you with first?",
    allows_multiple_answers: false,
    options: [
      { value: "meeting_notes", label: "Meeting notes", icon: "IconNotepad" },
      { value: "answers", label: "Answers", icon: "IconBubbleText" },
      { value: "writing", label: "Writing", icon: "IconPencil" },
      { value: "routines", label: "Routines", icon: "IconArrowsRepeatCircle" },
    ],
  },
];

interface AnswerRecord extends StoredRecord {
  readonly user_id: string;
  readonly question_name: string;
  readonly answer: string;
}

const answers = collection<AnswerRecord>("onboarding-answers");
/**
 * Finds records by person. The record's id can't serve for that, as it holds the question's name
 * too.
 */
const answersOf = lookup(answers, ({ user_id }) => user_id);

export function onboardingAnswers(store: Store, userId: string): OnboardingAnswer[] {
  return answersOf(store, userId).map(({ question_name, answer }) => ({ question_name, answer }));
}

/** Takes the place of what the person answered before. */
export function storeOnboardingAnswer(
  store: Store,
  userId: string,
  questionName: string,
  answer: string,
): void {
  // One id for each person and question, so a second answer to `role` replaces the first instead
  // of standing beside it.
  const id = `${userId}/${questionName}`;
  if (answer === "") answers(store).remove(id);
  else answers(store).put({ id, user_id: userId, question_name: questionName, answer });
}

/** Whether the question offers these values, and so many of them. */
export function isOnboardingAnswer(question: OnboardingQuestion, answer: string): boolean {
  if (answer === "") return true;
  // The comma is the separator, so an option's value must not contain one.
  const values = answer.split(",");
  // A repeated value shrinks the set: "design,design" gives two values but a set of one, and is
  // refused.
  const isOnce = new Set(values).size === values.length;
  // Values are compared without trimming. "product, design" yields " design", which no option
  // offers.
  const isOffered = values.every((value) => question.options.some((option) => option.value === value));
  // "product,design" passes for `role`, but "answers,writing" fails for `first_help`, which takes
  // one value.
  return isOnce && isOffered && (question.allows_multiple_answers || values.length === 1);
}
