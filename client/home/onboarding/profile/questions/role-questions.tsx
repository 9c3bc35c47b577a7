import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useId, useState } from "react";
import type { OnboardingAnswer, OnboardingQuestion } from "@/api/types";
import { apiQueryOptions, useApiMutation, useApiQuery } from "@/client/core/api/queries";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { answerOf, type ChosenValues, chooseValue, valuesOf } from "./chosen-values";
import { QuestionOptionChip } from "./question-option-chip";

/** Its answer says what somebody does in the organisation. */
const ROLE_QUESTION = "role";

const { queryKey: answersKey } = apiQueryOptions("get", "/qa/answers");

interface RoleQuestionsProps {
  /** Hears the name of the role that was chosen last, once the service has it. */
  readonly onRoleChosen: (label: string) => void;
}

/** What the service asks new people, with the answers that they gave before. */
export function RoleQuestions({ onRoleChosen }: RoleQuestionsProps) {
  const { data: questions } = useApiQuery("get", "/qa/questions");
  const { data: answers, isPending } = useApiQuery("get", "/qa/answers");
  // An answer replaces the earlier one whole, so that nobody chooses before that one is known.
  if (!questions || isPending) return null;
  return questions.data.map((question) => (
    <Question
      key={question.question_name}
      question={question}
      storedAnswer={answers?.data.find(({ question_name }) => question_name === question.question_name)}
      onRoleChosen={onRoleChosen}
    />
  ));
}

interface QuestionProps extends RoleQuestionsProps {
  readonly question: OnboardingQuestion;
  readonly storedAnswer: OnboardingAnswer | undefined;
}

function Question({ question, storedAnswer, onRoleChosen }: QuestionProps) {
  const { question_name, title, allows_multiple_answers, options } = question;
  const hintId = useId();
  const [chosen, setChosen] = useState<ChosenValues>(() => valuesOf(storedAnswer?.answer));
  const queryClient = useQueryClient();
  const { mutate: save } = useApiMutation("post", "/qa/answers", {
    // One after another: a slower earlier answer would overwrite the newest.
    scope: { id: `onboarding-answer-${question_name}` },
    onMutate: (variables) => variables && showAnswerOnReturn(queryClient, variables.body),
    onSuccess(_, variables) {
      if (question_name !== ROLE_QUESTION) return;
      const newest = valuesOf(variables?.body.answer).at(-1);
      const role = options.find(({ value }) => value === newest);
      if (role) onRoleChosen(role.label);
    },
    onError: (error) => void showErrorToast(error),
  });
  const choose = (value: string) => {
    const next = chooseValue(question, chosen, value);
    setChosen(next);
    save({ body: { question_name, answer: answerOf(next) } });
  };
  return (
    <fieldset aria-describedby={allows_multiple_answers ? hintId : undefined} className="min-w-0">
      <legend className="font-medium text-sm">{title}</legend>
      {allows_multiple_answers && (
        <p id={hintId} className="mt-0.5 text-secondary-foreground text-xs">
          You can select multiple answers.
        </p>
      )}
      <div className="mt-2 flex flex-wrap gap-1.5">
        {options.map((option) => (
          <QuestionOptionChip
            key={option.value}
            option={option}
            isChosen={chosen.includes(option.value)}
            onChoose={() => choose(option.value)}
            analyticsId={`onboarding-question-${question_name}-${option.value}`}
          />
        ))}
      </div>
    </fieldset>
  );
}

/** The view asks the cache once, when it opens. */
async function showAnswerOnReturn(queryClient: QueryClient, answer: OnboardingAnswer): Promise<void> {
  // What is being read may be older than this answer.
  await queryClient.cancelQueries({ queryKey: answersKey });
  queryClient.setQueryData(answersKey, (stored) => {
    const others = stored?.data.filter(({ question_name }) => question_name !== answer.question_name) ?? [];
    return { ...stored, data: [...others, answer] };
  });
}
