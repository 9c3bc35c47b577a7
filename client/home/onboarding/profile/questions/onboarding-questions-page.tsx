/*
 * Loads the onboarding questions and shows a spinner, an error with a retry, the questions, or the
 * way out for an empty list. `Questions` holds the place in the list and the chosen values in its
 * own state, and posts one answer at each Continue before it moves on. Both ways out complete
 * onboarding before they open `/home`.
 */
import { useNavigate } from "@tanstack/react-router";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { OnboardingQuestion } from "@/api/types";
import { useApiMutation, useApiQuery } from "@/client/core/api/queries";
import { AppLink } from "@/client/kit/basics/app-link";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Spinner } from "@/client/kit/feedback/spinner";
import { RadioGroup } from "@/client/kit/forms/radio-group";
import { OnboardingStepLayout } from "../../flow/onboarding-step-layout";
import { useCompleteOnboarding } from "../../flow/use-complete-onboarding";
import { answerOf, type ChosenValues, chooseValue } from "./chosen-values";
import { QuestionOptionTile } from "./question-option-tile";

/** Asks one question after the other; the last answer ends onboarding. */
export function OnboardingQuestionsPage() {
  const { data, error, refetch, isFetching, isPending } = useApiQuery("get", "/qa/questions");
  if (isPending) return <Spinner size="md" className="m-auto" />;
  // Pending is ruled out above, so missing data means here that the request failed.
  if (!data) {
    return (
      <ErrorState
        title="Failed to load questions"
        error={error}
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        analyticsCategory="onboarding-final"
        className="m-auto"
      />
    );
  }
  return data.data.length > 0 ? <Questions questions={data.data} /> : <EndWithoutQuestions />;
}

function Questions({ questions }: { readonly questions: readonly OnboardingQuestion[] }) {
  const navigate = useNavigate();
  const { completeOnboarding } = useCompleteOnboarding();
  const { mutateAsync: save } = useApiMutation("post", "/qa/answers");
  const [index, setIndex] = useState(0);
  // Keyed by the question's place in the list, so that going back finds the earlier choice. A
  // place without an entry counts as nothing chosen.
  const [answers, setAnswers] = useState<Readonly<Record<number, ChosenValues>>>({});
  const [isSaving, setIsSaving] = useState(false);
  const question = questions[index];
  // This return has to stay below the hooks, which must run in the same order on each render.
  if (!question) return null;
  const chosen = answers[index] ?? [];
  const isFirst = index === 0;
  const isLast = index === questions.length - 1;

  // Each step waits for the one before, and a rejection skips the rest. With two questions, index
  // 0 saves and moves to 1; index 1 saves, completes onboarding and then navigates.
  const advance = async () => {
    await save({ body: { question_name: question.question_name, answer: answerOf(chosen) } });
    if (!isLast) return setIndex(index + 1);
    await completeOnboarding();
    await navigate({ to: "/home" });
  };
  // A failure ends in a toast, with the index and the choices unchanged, so pressing Continue
  // again repeats the save. The catch also makes sure that `isSaving` is reset after a failure.
  const goOn = async () => {
    setIsSaving(true);
    await advance().catch(showErrorToast);
    setIsSaving(false);
  };

  return (
    <OnboardingStepLayout
      // A new question is a new step for whoever listens to the page.
      key={index}
      title={question.title}
      subtitle={question.allows_multiple_answers && "You can select multiple answers"}
      {...(isFirst
        ? { footerExtra: <BackToConnections /> }
        : {
            onBack: () => setIndex(index - 1),
            backDisabled: isSaving,
            backAnalyticsId: "onboarding-goal-back",
          })}
      onContinue={() => void goOn()}
      continueDisabled={chosen.length === 0}
      continueLoading={isSaving}
      continueAnalyticsId={isLast ? "onboarding-final-continue" : "onboarding-role-continue"}
    >
      <OptionTiles
        question={question}
        chosen={chosen}
        onChoose={(value) => setAnswers({ ...answers, [index]: chooseValue(question, chosen, value) })}
      />
    </OnboardingStepLayout>
  );
}

function BackToConnections() {
  return (
    <AppLink
      to="/onboarding/connect"
      variant="outline"
      size="sm"
      disableIntercept
      analyticsId="onboarding-final-back"
      analyticsCategory="onboarding"
    >
      Back
    </AppLink>
  );
}

interface OptionTilesProps {
  readonly question: OnboardingQuestion;
  readonly chosen: ChosenValues;
  readonly onChoose: (value: string) => void;
}

function OptionTiles({ question, chosen, onChoose }: OptionTilesProps) {
  const isMultiple = question.allows_multiple_answers;
  const tiles = question.options.map((option) => (
    <QuestionOptionTile
      key={option.value}
      option={option}
      isChosen={chosen.includes(option.value)}
      isMultiple={isMultiple}
      onChoose={() => onChoose(option.value)}
    />
  ));
  // Boxes are independent of each other and need only a named group. Round marks need
  // `RadioGroup`, which holds the one value and reports its change.
  if (isMultiple)
    return (
      <fieldset aria-label={question.title} className="grid min-w-0 gap-3">
        {tiles}
      </fieldset>
    );
  // Null stands for no choice yet and keeps the group controlled from the first render. An empty
  // value from the group is not passed on.
  return (
    <RadioGroup
      aria-label={question.title}
      value={chosen[0] ?? null}
      onValueChange={(value) => value && onChoose(value)}
    >
      {tiles}
    </RadioGroup>
  );
}

/** Whoever leaves the page meanwhile stays where they went. */
function EndWithoutQuestions() {
  const navigate = useNavigate();
  const { completeOnboarding } = useCompleteOnboarding();
  // Refs keep these two marks without a render. `hasBegun` is never reset, so a failed attempt is
  // not repeated while this component stays mounted.
  const hasBegun = useRef(false);
  const isHere = useRef(false);
  const end = useEffectEvent(async () => {
    if (hasBegun.current) return;
    hasBegun.current = true;
    try {
      await completeOnboarding();
      if (isHere.current) await navigate({ to: "/home", replace: true });
    } catch (error) {
      if (isHere.current) showErrorToast(error);
    }
  });
  // Strict Mode runs an effect, its cleanup and the effect again in development. `isHere` then
  // goes true, false, true, while `hasBegun` stops a second request.
  useEffect(() => {
    isHere.current = true;
    void end();
    return () => {
      isHere.current = false;
    };
  }, []);
  return <Spinner size="md" className="m-auto" />;
}
