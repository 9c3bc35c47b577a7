import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";

interface ShowcaseSectionProps {
  readonly label: string;
  readonly className?: string;
  readonly children: ReactNode;
}

/** Shows what a page is about at its best. */
export function ShowcaseSection({ label, className, children }: ShowcaseSectionProps) {
  return (
    <section
      aria-label={label}
      className={cn(
        "relative isolate overflow-hidden rounded-xl border border-border bg-elevation-2",
        className,
      )}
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
