import { Icon } from "@/client/kit/icons/icon";

/** Tells under the pointer that an item leads out of the client. */
export function OutsideMark() {
  return (
    <Icon
      name="IconArrowUpRight"
      size={14}
      className="shrink-0 text-icon-stroke opacity-0 group-focus-within:opacity-100 group-hover:opacity-100"
    />
  );
}
