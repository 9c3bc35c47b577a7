import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { Label } from "@/client/kit/forms/label";

interface FormRowsProps {
  readonly className?: string | undefined;
  /** Keeps clicks from what stands around the form. */
  readonly stopClickPropagation?: boolean;
  readonly children: ReactNode;
}

/** Rows between hairlines or, where there is little room, one under the other. Draws a `div`. */
export function FormRows({ className, stopClickPropagation = false, children }: FormRowsProps) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps the clicks on its controls from going further.
    // biome-ignore lint/a11y/useKeyWithClickEvents: keys reach the controls themselves.
    <div
      className={cn("@container w-full text-sm", className)}
      onClick={stopClickPropagation ? (event) => event.stopPropagation() : undefined}
    >
      <div className="flex @md:block flex-col gap-4 @md:divide-y @md:divide-border">{children}</div>
    </div>
  );
}

/** Says under the rows why they can't be saved, also to who doesn't see it. Draws a `div`. */
export function FormProblem({ children }: { readonly children: string | undefined }) {
  return (
    <div role="status" className="text-destructive text-xs empty:hidden @md:py-3">
      {children}
    </div>
  );
}

interface FormRowProps {
  readonly label: string;
  /** Of the control that the label names, or of the label itself if several controls stand beside it. */
  readonly controlId?: string;
  readonly labelId?: string;
  readonly note?: string;
  /** Choices of several lines begin on one edge, at the same height as their label. */
  readonly isTall?: boolean;
  readonly children: ReactNode;
}

/** Its controls stand beside the label or below it. Draws a `div`. */
export function FormRow({ label, controlId, labelId, note, isTall = false, children }: FormRowProps) {
  return (
    <div
      className={cn(
        "flex @md:min-h-14 flex-col @md:flex-row @md:justify-between gap-2 @md:gap-4 @md:py-3",
        isTall ? "@md:items-start" : "@md:items-center",
      )}
    >
      <Label id={labelId} htmlFor={controlId} className="shrink-0">
        {label}
        {note && <span className="font-normal text-secondary-foreground">{note}</span>}
      </Label>
      <div className={cn("flex min-w-0 items-center gap-2", isTall && "@md:w-76 flex-col items-stretch")}>
        {children}
      </div>
    </div>
  );
}
