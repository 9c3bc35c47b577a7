import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { type IconName, isIconName } from "@/client/kit/icons/registry";
import { isEmoji } from "@/shared/emoji";

interface ItemIconProps {
  /** The name of an icon of ours, or an emoji. */
  readonly icon?: string | null | undefined;
  readonly iconUrl?: string | null | undefined;
  readonly fallback: IconName;
  readonly filled?: boolean | undefined;
  readonly className?: string | undefined;
}

/** What people chose to stand for a canvas or a folder, or what stands for its kind. */
export function ItemIcon({ icon, iconUrl, fallback, filled = false, className }: ItemIconProps) {
  const classes = cn("size-4 shrink-0", className);
  if (iconUrl) return <img src={iconUrl} alt="" className={cn("rounded-sm object-cover", classes)} />;
  if (icon && isEmoji(icon)) {
    return (
      <span aria-hidden className={cn("flex items-center justify-center text-xs leading-none", classes)}>
        {icon}
      </span>
    );
  }
  return <Icon name={icon && isIconName(icon) ? icon : fallback} filled={filled} className={classes} />;
}
