/*
 * Serves what a new person sees at the start: the checklist's status, the questions with the
 * person's answers, and suggested prompts. Questions and prompts are constants, while status and
 * answers are read from the store for the signed-in user. Saving an answer is the only operation
 * here that writes.
 */
import type { SuggestedPrompt } from "@/api/types";
import { ServiceError } from "../contract/service-error";
import { onboardingStatus } from "../records/onboarding";
import {
  isOnboardingAnswer,
  onboardingAnswers,
  onboardingQuestions,
  storeOnboardingAnswer,
} from "../records/onboarding-answers";
import { logoOf } from "../records/restriction-systems";
import { operations } from "./operations";

interface Suggestion extends Pick<SuggestedPrompt, "title" | "text"> {
  /** The systems that it reads, with the names under which people know them. */
  readonly tools?: Readonly<Record<string, string>>;
}

/** Every one works with what the organisation has from the first day. */
const SUGGESTIONS: Suggestion[] = [
  {
    title: "Catch up on the week",
    text: "Search what my team wrote this week.\nTell me in five points what was decided, and what still waits for me.",
    tools: { slack: "Slack", linear: "Linear" },
  },
  {
    title: "See what is ready to ship",
    text: "Look through the open pull requests.\nWhich ones can be merged today, and who has to review the others?",
    tools: { github: "GitHub" },
  },
  {
    title: "Draw how it works",
    text: "Draw a diagram of how a request of a customer travels through our teams.",
  },
  {
    title: "Prepare a decision",
    text: "Help me to write down a decision: the question, the options with what speaks for each, and what I would choose.\nAsk me for what you need to know.",
  },
];

export const onboarding = operations({
  getOnboardingStatus: ({ user, store }) => ({ data: onboardingStatus(store, user) }),

  // A copy, so that a change to the answer's list can't reach the shared constant.
  listOnboardingQuestions: () => ({ data: [...onboardingQuestions] }),

  listOnboardingAnswers: ({ user, store }) => ({ data: onboardingAnswers(store, user.id) }),

  saveOnboardingAnswer({ user, body, store }) {
    const question = onboardingQuestions.find(({ question_name }) => question_name === body.question_name);
    // A missing answer is treated as an empty one, which takes back what was stored before.
    const answer = body.answer ?? "";
    if (!question) throw new ServiceError(422, "There is no such question");
    // Has to come after the check for the question, as the allowed answers depend on it.
    if (!isOnboardingAnswer(question, answer)) throw new ServiceError(422, "This question has other answers");
    storeOnboardingAnswer(store, user.id, question.question_name, answer);
    return { data: { question_name: question.question_name, answer } };
  },

  // Both tool lists come from the same object and so keep the same order: the first suggestion
  // gives `slack` and `linear` as keys, and "Slack" and "Linear" as names. A suggestion without
  // tools gets two empty lists, and a tool without a logo an empty `logo_url`.
  listSuggestedPrompts: ({ service }) => ({
    data: SUGGESTIONS.map(({ title, text, tools = {} }) => ({
      title,
      text,
      tools: Object.keys(tools),
      tools_info: Object.entries(tools).map(([key, name]) => ({
        name,
        logo_url: logoOf(key, service.address) ?? "",
      })),
    })),
  }),
});
