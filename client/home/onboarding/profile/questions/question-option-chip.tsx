import type { OnboardingQuestionOption } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { QuestionOptionIcon } from "./question-option-icon";

interface QuestionOptionChipProps {
  readonly option: OnboardingQuestionOption;
  readonly isChosen: boolean;
  readonly onChoose: () => void;
  readonly analyticsId: string;
}

/** One answer among others on a line, chosen or not. */
export function QuestionOptionChip({ option, isChosen, onChoose, analyticsId }: QuestionOptionChipProps) {
  return (
    <Button
      variant={isChosen ? "primary" : "outline"}
      size="compact"
      aria-pressed={isChosen}
      onClick={onChoose}
      analyticsId={analyticsId}
      analyticsCategory="onboarding"
      // Both looks are equally wide, so that no chip moves.
      className={cn("border", isChosen && "border-transparent")}
    >
      <QuestionOptionIcon option={option} className={cn(!isChosen && "text-icon-stroke")} />
      {option.label}
    </Button>
  );
}
