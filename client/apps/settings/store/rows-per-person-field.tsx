import { useState } from "react";
import {
  NumberField,
  NumberFieldDecrement,
  NumberFieldGroup,
  NumberFieldIncrement,
  NumberFieldInput,
} from "@/client/kit/forms/number-field";

/** The largest number that the service stores. */
const MAX_ROWS = 2_147_483_647;

interface RowsPerPersonFieldProps {
  /** Null for no limit. */
  readonly cap: number | null;
  readonly tableName: string;
  /** Answers whether the new limit was saved. */
  readonly onCommit: (cap: number | null) => Promise<boolean>;
}

/** How many rows each person may have in a table. Emptied, there is no limit. */
export function RowsPerPersonField({ cap, tableName, onCommit }: RowsPerPersonFieldProps) {
  const [value, setValue] = useState(cap);
  const [shownCap, setShownCap] = useState(cap);
  if (cap !== shownCap) {
    setShownCap(cap);
    setValue(cap);
  }
  const commit = async (next: number | null) => {
    if (next === cap || (await onCommit(next))) return;
    // A refusal may come when the next limit stands there.
    setValue((newest) => (newest === next ? cap : newest));
  };
  return (
    <NumberField
      size="sm"
      className="w-36"
      value={value}
      onValueChange={setValue}
      onValueCommitted={(next) => void commit(next)}
      min={1}
      max={MAX_ROWS}
      step={1}
      format={{ useGrouping: false, maximumFractionDigits: 0 }}
    >
      <NumberFieldGroup>
        <NumberFieldDecrement aria-label={`Fewer rows per person in ${tableName}`} />
        <NumberFieldInput
          aria-label={`Rows per person in ${tableName}`}
          placeholder="No limit"
          className="px-1"
          onKeyDown={(event) => {
            if (event.key === "Enter") event.currentTarget.blur();
          }}
        />
        <NumberFieldIncrement aria-label={`More rows per person in ${tableName}`} />
      </NumberFieldGroup>
    </NumberField>
  );
}
