/*
 * Flattens React content to one string, descending through arrays and the children of elements.
 */
import { Children, isValidElement, type ReactNode } from "react";

/** The plain text that content shows. */
export function textOfChildren(content: ReactNode): string {
  if (content === null || content === undefined || typeof content === "boolean") return "";
  if (typeof content !== "object") return String(content);
  // Reads props without rendering, so text that a component makes itself is missing.
  if (isValidElement<{ children?: ReactNode }>(content)) return textOfChildren(content.props.children);
  return Children.toArray(content).map(textOfChildren).join("");
}
