import type { ComponentProps, ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

interface IconTileProps extends ComponentProps<"span"> {
  icon?: IconName;
  /** For groups of people, which stand among faces. */
  round?: boolean;
  /** In place of the icon: an emoji, a logo, initials. */
  children?: ReactNode;
}

/** A quiet square under an icon, as large as the faces it stands among. Silent: its neighbour says the name. */
export function IconTile({ icon, round = false, className, children, ...props }: IconTileProps) {
  return (
    <span
      aria-hidden
      data-slot="icon-tile"
      {...props}
      className={cn(
        "flex size-8 shrink-0 items-center justify-center overflow-hidden bg-accent text-icon-stroke",
        round ? "rounded-full" : "rounded-md",
        className,
      )}
    >
      {icon ? <Icon name={icon} /> : children}
    </span>
  );
}
