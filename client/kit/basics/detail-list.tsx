import type { ComponentProps, ReactNode } from "react";
import { cn } from "@/client/kit/cn";

interface DetailListProps extends ComponentProps<"dl"> {
  /** Where values stand: right behind their labels, as in dialogs, or at the end of the line, as in narrow cards. */
  values?: "start" | "end";
}

/** Facts, one a line. Draws a `dl`. */
export function DetailList({ values = "start", className, ...props }: DetailListProps) {
  return (
    <dl
      data-slot="detail-list"
      data-values={values}
      {...props}
      className={cn("group/details flex min-w-0 flex-col text-sm", className)}
    />
  );
}

interface DetailRowProps {
  readonly label: ReactNode;
  /** "start" keeps the label beside the first line of a long value. */
  readonly align?: "center" | "start";
  readonly className?: string;
  /** The value. */
  readonly children: ReactNode;
}

/** A label with its value. Stands in a `DetailList`. */
export function DetailRow({ label, align = "center", className, children }: DetailRowProps) {
  return (
    <div
      data-slot="detail-row"
      className={cn(
        "flex min-h-7 min-w-0 gap-4 py-1",
        align === "start" ? "items-start" : "items-center",
        className,
      )}
    >
      <dt className="shrink-0 text-secondary-foreground group-data-[values=start]/details:w-28">{label}</dt>
      <dd className="flex min-w-0 flex-1 items-center gap-1.5 group-data-[values=end]/details:justify-end">
        {children}
      </dd>
    </div>
  );
}
