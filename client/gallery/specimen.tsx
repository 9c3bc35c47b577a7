import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";

interface SpecimenProps {
  title: string;
  /** What to try or to look for, where the title doesn't say it. */
  note?: string;
  className?: string;
  children: ReactNode;
}

/** One control of a section, or one of its states, under a small heading. */
export function Specimen({ title, note, className, children }: SpecimenProps) {
  return (
    <section className="border-border border-b py-6 last:border-b-0">
      <h2 className="font-medium text-sm">{title}</h2>
      {note && <p className="mt-0.5 max-w-prose text-muted-foreground text-sm">{note}</p>}
      <div className={cn("mt-4 flex flex-wrap items-center gap-3", className)}>{children}</div>
    </section>
  );
}
