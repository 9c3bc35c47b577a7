import { Drawer as BaseDrawer } from "@base-ui/react/drawer";
import { cn } from "@/client/kit/cn";
import type { PartProps } from "@/client/kit/part-props";

const SWIPE_DIRECTIONS = { top: "up", right: "right", bottom: "down", left: "left" } as const;

export interface DrawerProps<Payload> extends Omit<BaseDrawer.Root.Props<Payload>, "swipeDirection"> {
  /** The edge it slides in from and is swiped back to. */
  direction?: keyof typeof SWIPE_DIRECTIONS | undefined;
}

/** A panel that slides in from an edge of the window and can be swiped away. Draws no element of its own. */
export function Drawer<Payload>({ direction = "bottom", ...props }: DrawerProps<Payload>) {
  return <BaseDrawer.Root {...props} swipeDirection={SWIPE_DIRECTIONS[direction]} />;
}

/** Draws its content into `container`, or into the document's body. */
export function DrawerPortal(props: BaseDrawer.Portal.Props) {
  return <BaseDrawer.Portal data-slot="drawer-portal" {...props} />;
}

/** A button that closes the drawer it stands in. */
export function DrawerClose(props: BaseDrawer.Close.Props) {
  return <BaseDrawer.Close data-slot="drawer-close" {...props} />;
}

/** Names the drawer, on screen and for assistive technology. */
export function DrawerTitle({ className, ...props }: PartProps<BaseDrawer.Title.Props>) {
  return (
    <BaseDrawer.Title
      data-slot="drawer-title"
      {...props}
      className={cn("font-semibold text-foreground", className)}
    />
  );
}
