/*
 * Frames its children in a named section over two blurred glows. `isolate` gives the section its
 * own stacking context, so the glows' negative z-index puts them behind the children but not
 * behind the section's background.
 */
import type { ReactNode } from "react";

interface ShowcaseSectionProps {
  readonly label: string;
  readonly children: ReactNode;
}

/** Shows what a page is about at its best. */
export function ShowcaseSection({ label, children }: ShowcaseSectionProps) {
  return (
    <section
      aria-label={label}
      className="relative isolate overflow-hidden rounded-xl border border-border bg-elevation-2"
    >
      <div
        aria-hidden
        className="absolute -top-24 -left-16 -z-10 size-72 rounded-full bg-chart-1/15 blur-3xl"
      />
      <div
        aria-hidden
        className="absolute -right-16 -bottom-24 -z-10 size-72 rounded-full bg-chart-2/15 blur-3xl"
      />
      {children}
    </section>
  );
}
