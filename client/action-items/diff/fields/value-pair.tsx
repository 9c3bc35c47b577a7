import type { ReactNode } from "react";

interface ValuePairProps {
  readonly now: ReactNode;
  readonly proposed: ReactNode;
}

/** What is there now and what is proposed, beside each other or, in a narrow window, below each other. */
export function ValuePair({ now, proposed }: ValuePairProps) {
  return (
    <div className="grid text-sm md:grid-cols-2">
      <section aria-label="Current" className="min-w-0 max-md:pb-3 md:pr-3">
        {now}
      </section>
      <section
        aria-label="Proposed"
        className="min-w-0 border-border border-dashed max-md:border-t max-md:pt-3 md:border-l md:pl-3"
      >
        {proposed}
      </section>
    </div>
  );
}
