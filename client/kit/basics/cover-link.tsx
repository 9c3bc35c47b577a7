import type { LinkComponent } from "@tanstack/react-router";
import type { ComponentPropsWithRef } from "react";
import { cn } from "@/client/kit/cn";
import { AppLink } from "./app-link";

function LinkOverAll({ className, ...props }: ComponentPropsWithRef<"a">) {
  return (
    <AppLink
      unstyled
      to="."
      data-slot="cover-link"
      {...(props as object)}
      className={cn("absolute inset-0 rounded-[inherit]", className)}
    />
  );
}

/**
 * Makes a whole card or row lead to a page, and leaves its other controls their clicks: a link can't hold them. Takes an
 * `AppLink`'s route, and a name in `aria-label`.
 */
export const CoverLink = LinkOverAll as LinkComponent<typeof AppLink>;

/**
 * For what a `CoverLink` stands in: its other controls lie over the link, also while they are disabled. The second click
 * of a double one would follow it otherwise.
 */
export const COVERED_CLASSES = [
  "relative isolate has-data-[slot=cover-link]:[&_:is(a,button,input):not([data-slot=cover-link])]:relative",
  "has-data-[slot=cover-link]:[&_:is(a,button,input):not([data-slot=cover-link])]:z-1",
  "has-data-[slot=cover-link]:[&_button:disabled]:pointer-events-auto",
];
