import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { type IconName, isIconName } from "@/client/kit/icons/registry";
import { isEmoji } from "@/shared/emoji";

interface GroupIconProps {
  /** The name of an icon, or an emoji. */
  readonly icon?: string | null;
  /** Of an uploaded picture, which comes before the icon. */
  readonly iconUrl?: string | null;
  readonly className?: string;
  readonly fallbackIcon?: IconName;
}

/** A group's picture, icon or emoji. Silent: the group's name stands beside it. */
export function GroupIcon({
  icon,
  iconUrl,
  className,
  fallbackIcon = "IconPeopleGroup2",
}: GroupIconProps): ReactNode {
  const classes = cn("size-4 shrink-0", className);
  if (iconUrl) return <img src={iconUrl} alt="" className={cn("rounded object-cover", classes)} />;
  if (!icon || !isEmoji(icon)) {
    return <Icon name={icon && isIconName(icon) ? icon : fallbackIcon} className={classes} />;
  }
  return (
    <span aria-hidden className={cn("inline-flex items-center justify-center text-sm leading-none", classes)}>
      {icon}
    </span>
  );
}
