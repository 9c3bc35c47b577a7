import { useState } from "react";

/**
 * The `value` of a command list whose rows are searched elsewhere. When an answer puts others in place of the
 * highlighted row, the first of them takes over, so that Enter always has something to choose.
 */
export function useHighlightedRow(values: readonly string[], firstValue = "") {
  const [highlighted, setHighlighted] = useState(firstValue);
  return {
    value: values.includes(highlighted) ? highlighted : (values[0] ?? ""),
    onValueChange: setHighlighted,
  };
}

/** The value of the row that offers to add the typed text. */
export function newRowValue(text: string): string {
  return `new ${text}`;
}
