/*
 * Lays out one labelled field for comparison, with a badge that says whether it changed.
 */
import type { ReactNode } from "react";
import { Badge } from "@/client/kit/basics/badge";

interface DiffSectionProps {
  readonly label: string;
  /**
   * Only two strings are compared by default. For other nodes the default is false, so a caller
   * that passes elements has to say when they changed, or the proposed side isn't drawn.
   */
  readonly previous?: ReactNode;
  readonly proposed: ReactNode;
  readonly previousLabel?: string;
  readonly proposedLabel?: string;
  /** Texts are compared where nothing is said. */
  readonly changed?: boolean;
  /**
   * Decides the layout by itself, whatever previous holds: an empty earlier value can still be
   * shown as one.
   */
  readonly hasPrevious: boolean;
}

/** One field of an automation, as it was beside as it is proposed. */
export function DiffSection({
  label,
  previous,
  proposed,
  previousLabel,
  proposedLabel = "Proposed change",
  changed = typeof previous === "string" && typeof proposed === "string" && previous !== proposed,
  hasPrevious,
}: DiffSectionProps) {
  // An unchanged field shows its previous side alone, since the proposed one would repeat it.
  // Without a previous version the proposed content stands with neither badge nor side label.
  return (
    <section className="@container flex min-w-0 flex-col gap-3 text-sm" aria-label={label}>
      <div className="flex items-center gap-2">
        <h3 className="font-medium">{label}</h3>
        {hasPrevious && (
          <Badge size="sm" variant={changed ? "secondary" : "ghost"}>
            {changed ? "Changed" : "Unchanged"}
          </Badge>
        )}
      </div>
      {hasPrevious ? (
        <div className="grid gap-x-8 gap-y-4 @lg:grid-cols-2">
          <Side label={previousLabel}>{previous}</Side>
          {changed && <Side label={proposedLabel}>{proposed}</Side>}
        </div>
      ) : (
        <div className="min-w-0 wrap-anywhere">{proposed}</div>
      )}
    </section>
  );
}

function Side({ label, children }: { readonly label: string | undefined; readonly children: ReactNode }) {
  return (
    <div className="flex min-w-0 flex-col gap-1.5 wrap-anywhere">
      <p className="text-secondary-foreground text-xs">{label}</p>
      <div className="min-w-0">{children}</div>
    </div>
  );
}
