import { cn } from "@/client/kit/cn";
import { shareOf } from "@/client/settings/usage/usage-data";

/** Less couldn't be seen. */
const MIN_PERCENT = 1;

interface PartBarProps {
  readonly credits: number;
  readonly membersTotal: number;
  readonly color: string;
  readonly className?: string;
}

/** How large a part of all members' credits something took. */
export function PartBar({ credits, membersTotal, color, className }: PartBarProps) {
  const width = `${Math.max(shareOf(credits, membersTotal), MIN_PERCENT)}%`;
  return (
    <div
      className={cn("forced-color-adjust-none h-1 rounded-full", className)}
      style={{ backgroundColor: color, width }}
    />
  );
}
