import type { ComponentType } from "react";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

export interface SpaceIconProps {
  /** One of the kit's icons, or a component for what has a logo of its own. */
  readonly icon: IconName | ComponentType<{ className?: string | undefined }>;
  readonly className?: string;
}

/** The picture of a space. */
export function SpaceIcon({ icon: Picture, className }: SpaceIconProps) {
  if (typeof Picture === "string") return <Icon name={Picture} className={className} />;
  return <Picture className={className} />;
}
