import { Fragment, isValidElement, type ReactElement, type ReactNode } from "react";

/** A tooltip turns its child into its trigger, so the child has to be one element. */
export function requireSingleTooltipChild(child: ReactNode): ReactElement {
  if (isValidElement(child) && child.type !== Fragment) return child;
  throw new Error("A tooltip's trigger must be exactly one element that is not a fragment.");
}
