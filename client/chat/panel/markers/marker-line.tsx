import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";

interface MarkerLineProps {
  readonly className?: string;
  readonly children: ReactNode;
}

/** Something that happened in the chat and is no message: small capitals between two lines that fade outwards. */
export function MarkerLine({ className, children }: MarkerLineProps) {
  return (
    <div
      className={cn(
        "my-4 flex items-center gap-3 whitespace-nowrap text-muted-foreground text-xxs uppercase tracking-wider",
        className,
      )}
    >
      <span className="h-px min-w-4 flex-1 bg-linear-to-r from-transparent to-border-strong" />
      {children}
      <span className="h-px min-w-4 flex-1 bg-linear-to-l from-transparent to-border-strong" />
    </div>
  );
}
