import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { STATE_MARK_CLASSES, StateMessage, type StateMessageProps } from "./state-message";

export interface EmptyStateProps extends Omit<StateMessageProps, "mark" | "details" | "textClassName"> {
  icon: IconName;
}

/** Stands in place of a list without entries: what belongs there and, as its children, the first step. */
export function EmptyState({ icon, ...props }: EmptyStateProps) {
  return (
    <StateMessage
      data-slot="empty-state"
      {...props}
      textClassName="max-w-80"
      mark={
        <span className={cn(STATE_MARK_CLASSES, "bg-accent text-icon-stroke")}>
          <Icon name={icon} size={24} />
        </span>
      }
    />
  );
}
