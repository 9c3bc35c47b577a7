import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

interface UpdateBadgeProps {
  readonly icon: IconName;
  readonly isSpinning?: boolean;
}

/** The filled circle by which an update is known in the narrow rail. */
export function UpdateBadge({ icon, isSpinning = false }: UpdateBadgeProps) {
  return (
    <span className="flex size-6 items-center justify-center rounded-full bg-primary text-primary-foreground">
      <Icon name={icon} size={14} className={cn(isSpinning && "animate-spin")} />
    </span>
  );
}
