import { useState } from "react";
import { Input } from "@/client/kit/forms/input";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";

interface WholeNumberInputProps extends AnalyticsProps {
  readonly value: number;
  readonly onChange: (value: number) => void;
  readonly max: number;
  readonly disabled?: boolean;
  readonly "aria-label": string;
}

/** A number from 1 on. What is typed stays as it is until the field is left, so that it can be emptied first. */
export function WholeNumberInput({ value, onChange, max, ...props }: WholeNumberInputProps) {
  const [typed, setTyped] = useState<string>();
  const read = (text: string) => Math.min(max, Math.max(1, Number.parseInt(text, 10) || 1));
  const isOwn = typed !== undefined && read(typed) === value;
  return (
    <Input
      {...props}
      type="number"
      size="sm"
      min={1}
      max={max}
      value={isOwn ? typed : value}
      className="w-16 shrink-0 text-center text-sm tabular-nums md:text-sm"
      onChange={({ target }) => {
        setTyped(target.value);
        onChange(read(target.value));
      }}
      onBlur={() => setTyped(undefined)}
    />
  );
}
