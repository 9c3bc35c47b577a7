/*
 * Gives the states without events a common frame: TodayBox puts today's label beside its children,
 * above them on narrow screens, and DashedBox centres an icon, a text and whatever can be done
 * about it.
 */
import { DateTime } from "luxon";
import type { ReactNode } from "react";
import { useToday } from "@/client/core/ui/use-today";
import { cn } from "@/client/kit/cn";
import { DayLabel } from "@/client/meetings/upcoming/days/day-label";

/** Stands in place of the events: today's label beside what there is to say. */
export function TodayBox({ children }: { readonly children: ReactNode }) {
  // A plain JavaScript date, which is turned into a Luxon one for the label.
  const today = useToday();
  return (
    <div className="flex flex-col sm:flex-row">
      <DayLabel date={DateTime.fromJSDate(today)} />
      {children}
    </div>
  );
}

interface DashedBoxProps {
  readonly icon?: ReactNode;
  readonly title: string;
  readonly description: string;
  readonly className?: string | undefined;
  readonly children: ReactNode;
}

/**
 * The caller's classes come last in cn. Without an icon the column simply begins with the title.
 */
export function DashedBox({ icon, title, description, className, children }: DashedBoxProps) {
  return (
    <div
      className={cn(
        "flex min-w-0 flex-1 flex-col items-center gap-3 rounded-lg border border-border-strong border-dashed px-4 py-6 text-center",
        className,
      )}
    >
      {icon}
      <div className="flex flex-col gap-0.5">
        <p className="font-medium text-sm">{title}</p>
        <p className="text-pretty text-muted-foreground text-sm">{description}</p>
      </div>
      {children}
    </div>
  );
}
