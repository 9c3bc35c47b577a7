import { useId } from "react";
import type { OnboardingQuestionOption } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { Checkbox, CheckMark } from "@/client/kit/forms/checkbox";
import { RadioGroupItem } from "@/client/kit/forms/radio-group";
import { QuestionOptionIcon } from "./question-option-icon";

interface QuestionOptionTileProps {
  readonly option: OnboardingQuestionOption;
  readonly isChosen: boolean;
  /** Several may be chosen, each by a box of its own. Else it stands in a `RadioGroup`. */
  readonly isMultiple: boolean;
  readonly onChoose: () => void;
}

/** One answer on a row of its own, which is pressed wherever it is hit. */
export function QuestionOptionTile({ option, isChosen, isMultiple, onChoose }: QuestionOptionTileProps) {
  const id = useId();
  const control = {
    id,
    analyticsId: `onboarding-final-tile-${option.value}`,
    analyticsCategory: "onboarding",
  };
  return (
    <label
      htmlFor={id}
      // Boxes and round marks know the space bar only.
      onKeyDown={(event) => {
        if (event.key !== "Enter") return;
        event.preventDefault();
        onChoose();
      }}
      className={cn(
        "group/tile flex cursor-pointer items-center gap-3 rounded-lg border border-border p-4 text-sm transition-colors hover:border-border-strong",
        isChosen && "border-primary hover:border-primary",
      )}
    >
      <QuestionOptionIcon
        option={option}
        size={20}
        className={cn(isChosen ? "text-primary" : "text-icon-stroke group-hover/tile:text-main-500")}
      />
      <span className="min-w-0 flex-1 font-medium">{option.label}</span>
      {isMultiple ? (
        <span className="relative flex">
          <Checkbox {...control} checked={isChosen} onCheckedChange={onChoose} />
          {!isChosen && (
            // What a click would make of the box.
            <span className="pointer-events-none absolute inset-0 hidden items-center justify-center rounded-[4px] bg-primary opacity-40 group-hover/tile:flex">
              <CheckMark />
            </span>
          )}
        </span>
      ) : (
        <RadioGroupItem {...control} value={option.value} />
      )}
    </label>
  );
}
