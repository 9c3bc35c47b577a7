import { Icon } from "@/client/kit/icons/icon";

/** Tells under the pointer that an item leads out of the client. */
export function OutsideMark() {
  return (
    <Icon
      name="IconArrowUpRight"
      size={14}
      className="hidden shrink-0 text-icon-stroke group-focus-within:block group-hover:block pointer-coarse:block"
    />
  );
}
