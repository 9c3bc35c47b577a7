/*
 * Pairs a radio button with a clickable label; it has to stand inside a `RadioGroup`, which holds
 * the chosen value.
 */
import { useId } from "react";
import { Label } from "@/client/kit/forms/label";
import { RadioGroupItem } from "@/client/kit/forms/radio-group";

interface RadioChoiceProps {
  readonly value: string;
  readonly label: string;
}

/** A choice with its words beside it. Draws a `div`. */
export function RadioChoice({ value, label }: RadioChoiceProps) {
  // Unique for each choice, so that clicking the words selects the right button.
  const id = useId();
  return (
    <div className="flex min-h-5 items-center gap-2">
      <RadioGroupItem id={id} value={value} />
      <Label htmlFor={id} className="font-normal">
        {label}
      </Label>
    </div>
  );
}
