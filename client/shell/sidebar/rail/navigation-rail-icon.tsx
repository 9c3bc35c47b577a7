import type { ComponentType } from "react";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

export interface NavigationRailIconProps {
  /** One of the kit's icons, or a component for what has a logo of its own. */
  readonly icon: IconName | ComponentType<{ className?: string | undefined }>;
  readonly className?: string;
  readonly filled?: boolean;
}

/** The picture of a destination. */
export function NavigationRailIcon({ icon: Picture, className, filled = false }: NavigationRailIconProps) {
  if (typeof Picture === "string") return <Icon name={Picture} filled={filled} className={className} />;
  return (
    <span aria-hidden className="contents">
      <Picture className={className} />
    </span>
  );
}
