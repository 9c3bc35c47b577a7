import { type ClassValue, clsx } from "clsx";

/** A mention inside a text: it keeps its look where documents style their links. */
export function mentionChipClassName(...classNames: ClassValue[]): string {
  return clsx("not-prose inline align-baseline font-semibold text-link no-underline", classNames);
}

/** A mention that leads somewhere. */
export function mentionLinkClassName(...classNames: ClassValue[]): string {
  return mentionChipClassName(
    "cursor-pointer rounded-sm focus-visible:outline-2 focus-visible:outline-offset-1 focus-visible:outline-current",
    classNames,
  );
}
