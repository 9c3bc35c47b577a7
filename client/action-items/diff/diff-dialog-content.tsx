/*
 * Lays out the dialog shared by the comparisons of action items: a header with the title and an
 * optional description, then the compared parts in a column.
 */
import { type ReactNode, useRef } from "react";
import { cn } from "@/client/kit/cn";
import { DialogContent, DialogDescription, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";

interface DiffDialogContentProps {
  readonly title: ReactNode;
  readonly description?: ReactNode;
  readonly className?: string;
  readonly children: ReactNode;
}

/** The window in which two states are compared. */
export function DiffDialogContent({ title, description, className, children }: DiffDialogContentProps) {
  // Handed to the dialog as its first focus. The header can take it only because of its tabIndex
  // of -1, which also keeps it out of the tab order.
  const header = useRef<HTMLDivElement>(null);
  return (
    // The keys scroll what is compared, from its beginning.
    <DialogContent initialFocus={header} className={cn("w-[90vw] max-w-[90vw] xl:max-w-5xl", className)}>
      <DialogHeader ref={header} tabIndex={-1} className="outline-none">
        <DialogTitle className="wrap-anywhere">{title}</DialogTitle>
        {description && <DialogDescription render={<div />}>{description}</DialogDescription>}
      </DialogHeader>
      <div className="flex flex-col gap-5">{children}</div>
    </DialogContent>
  );
}
