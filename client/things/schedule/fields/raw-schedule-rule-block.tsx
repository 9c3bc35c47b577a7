/*
 * Shows a rule as text only: in words where describeTimeOfDayRule can manage it, and in any case
 * letter for letter. It takes no callback and changes nothing; the rule gives way only when a
 * frequency is chosen elsewhere.
 */
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { cn } from "@/client/kit/cn";
import { describeTimeOfDayRule } from "@/client/things/schedule/describe-schedule";
import type { TimeOfDay } from "@/client/things/schedule/schedule";

interface RawScheduleRuleBlockProps {
  readonly rule: string;
  readonly startTime: TimeOfDay;
  readonly className?: string;
}

/** Shows a stored rule that the form can't say. */
export function RawScheduleRuleBlock({ rule, startTime, className }: RawScheduleRuleBlockProps) {
  // Null for a rule such as FREQ=MONTHLY;BYDAY=-1FR, which then stands without words.
  const description = describeTimeOfDayRule(rule, startTime, useUses24HourClock());
  return (
    <div className={cn("flex flex-col gap-1 text-sm", className)}>
      <span className="font-medium">Custom schedule</span>
      {description && <span>{description}</span>}
      <code className="break-all font-mono text-secondary-foreground text-xs">{rule}</code>
      <span className="text-secondary-foreground text-xs">
        This schedule can't be edited here. Choose a frequency to replace it.
      </span>
    </div>
  );
}
