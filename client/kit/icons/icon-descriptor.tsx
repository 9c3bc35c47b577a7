import type { ComponentType, ReactElement } from "react";
import { cn } from "@/client/kit/cn";
import { Icon } from "./icon";
import type { IconName } from "./registry";

interface PictureProps {
  className?: string;
  "aria-hidden"?: boolean;
  focusable?: boolean;
}

/** A small picture that is told by data: one of the kit's icons, an image, or a drawing of the caller's. */
export type IconDescriptor =
  | { readonly colorMode: "systemIcon"; readonly iconName: IconName }
  | { readonly colorMode: "fullColor"; readonly url: string }
  | { readonly colorMode: "currentColor"; readonly component: ComponentType<PictureProps> };

/** Draws it at 16 px, silent, for a place beside the words that it stands for. */
export function renderIconDescriptor(descriptor: IconDescriptor, className?: string): ReactElement {
  const classes = cn("size-4 shrink-0", className);
  switch (descriptor.colorMode) {
    case "systemIcon":
      return <Icon name={descriptor.iconName} filled className={classes} />;
    case "fullColor":
      return (
        <img
          src={descriptor.url}
          alt=""
          draggable={false}
          className={cn("max-w-none object-contain", classes)}
        />
      );
    default:
      return <descriptor.component className={classes} aria-hidden focusable={false} />;
  }
}
