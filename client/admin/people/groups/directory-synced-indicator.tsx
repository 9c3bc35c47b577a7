import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

const MEANING = "Synced from directory service";

/** Marks people and groups that the organisation's directory keeps in step. */
export function DirectorySyncedIndicator({ className }: { readonly className?: string }) {
  return (
    <Tooltip content={MEANING}>
      <Icon
        name="IconCloud"
        aria-label={MEANING}
        className={cn("size-3.5 shrink-0 text-secondary-foreground", className)}
      />
    </Tooltip>
  );
}
