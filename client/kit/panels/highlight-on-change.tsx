import { cloneElement, type ReactElement } from "react";
import { useHighlightOnChange } from "./use-highlight-on-change";

export interface HighlightOnChangeProps {
  /** The watched value. */
  property: unknown;
  children: ReactElement<{ className?: string | undefined }>;
}

/** Lights up the one element it wraps for a moment after each change of the value. Draws no element of its own. */
export function HighlightOnChange({ property, children }: HighlightOnChangeProps) {
  const highlight = useHighlightOnChange(property);
  const className = `${children.props.className ?? ""} ${highlight}`.trim();
  return cloneElement(children, { className: className || undefined });
}
