import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

/** Stands behind the words of a button that opens something under itself. */
export function ToggleChevron({ isOpen }: { readonly isOpen: boolean }) {
  return (
    <Icon
      name="IconChevronDownSmall"
      size={12}
      className={cn("shrink-0 transition-transform motion-reduce:transition-none", isOpen && "rotate-180")}
    />
  );
}
