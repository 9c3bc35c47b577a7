import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

/** Leads a line that opens: to the right while it is closed, then down. */
export function ExpandChevron({ isExpanded }: { readonly isExpanded: boolean }) {
  return (
    <Icon
      name="IconChevronRight"
      size={12}
      className={cn(
        "shrink-0 text-icon-stroke transition-transform motion-reduce:transition-none",
        isExpanded && "rotate-90",
      )}
    />
  );
}
