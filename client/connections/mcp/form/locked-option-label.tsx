import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface LockedOptionLabelProps {
  readonly label: string;
  readonly disabled: boolean;
}

/** The words of an option, with a lock where the organization doesn't allow it. */
export function LockedOptionLabel({ label, disabled }: LockedOptionLabelProps) {
  if (!disabled) return label;
  return (
    <Tooltip content="Your organization doesn't allow servers of this kind.">
      <span className="flex items-center gap-1.5">
        <Icon name="IconLock" size={12} aria-label="Not allowed:" />
        {label}
      </span>
    </Tooltip>
  );
}
