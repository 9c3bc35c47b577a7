/*
 * Frames a part of the details as a labelled section.
 */
import { type ReactNode, useId } from "react";

interface DetailsSectionProps {
  readonly title: ReactNode;
  readonly children: ReactNode;
}

/** One part of the technical details, under a small heading. */
export function DetailsSection({ title, children }: DetailsSectionProps) {
  // Several sections stand on one page, so each needs an id of its own to tie it to its heading.
  const id = useId();
  return (
    <section aria-labelledby={id} className="flex min-w-0 flex-col gap-2">
      <h3 id={id} className="font-medium text-secondary-foreground text-xxs uppercase tracking-wide">
        {title}
      </h3>
      {children}
    </section>
  );
}
