import { Drawer as BaseDrawer } from "@base-ui/react/drawer";
import type { ComponentProps } from "react";
import { type ButtonVariantProps, buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { usePopupFocus } from "@/client/kit/overlays/popup-focus";
import type { PartProps } from "@/client/kit/part-props";
import { resolveNativeButton } from "@/client/kit/resolve-native-button";
import "./drawer.css";

const SWIPE_DIRECTIONS = { top: "up", right: "right", bottom: "down", left: "left" } as const;

export interface DrawerProps<Payload> extends Omit<BaseDrawer.Root.Props<Payload>, "swipeDirection"> {
  /** The edge it slides in from and is swiped back to. */
  direction?: keyof typeof SWIPE_DIRECTIONS | undefined;
}

/** A panel that slides in from an edge of the window and can be swiped away. Draws no element of its own. */
export function Drawer<Payload>({ direction = "bottom", ...props }: DrawerProps<Payload>) {
  return <BaseDrawer.Root {...props} swipeDirection={SWIPE_DIRECTIONS[direction]} />;
}

export interface DrawerTriggerProps extends PartProps<BaseDrawer.Trigger.Props>, ButtonVariantProps {}

/** The button that opens the drawer, or the element given as `render`. */
export function DrawerTrigger({
  variant = "base",
  size = "sm",
  className,
  render,
  nativeButton,
  ...props
}: DrawerTriggerProps) {
  return (
    <BaseDrawer.Trigger
      data-slot="drawer-trigger"
      {...props}
      render={render}
      nativeButton={resolveNativeButton(render, nativeButton)}
      className={cn(!render && buttonVariants({ variant, size }), className)}
    />
  );
}
DrawerTrigger.displayName = "DrawerTrigger";

/** Draws its content into `container`, or into the document's body. */
export function DrawerPortal(props: BaseDrawer.Portal.Props) {
  return <BaseDrawer.Portal data-slot="drawer-portal" {...props} />;
}

/** A button that closes the drawer it stands in. */
export function DrawerClose(props: BaseDrawer.Close.Props) {
  return <BaseDrawer.Close data-slot="drawer-close" {...props} />;
}

/** The backdrop. It lightens as the drawer is swiped away. */
export function DrawerOverlay({ className, ...props }: PartProps<BaseDrawer.Backdrop.Props>) {
  return (
    <BaseDrawer.Backdrop data-slot="drawer-overlay" {...props} className={cn("drawer-overlay", className)} />
  );
}

export interface DrawerContentProps extends PartProps<BaseDrawer.Popup.Props> {
  showCloseButton?: boolean | undefined;
}

/** The panel over its backdrop, at the edge from which it slides in. */
export function DrawerContent({
  showCloseButton = true,
  className,
  children,
  finalFocus,
  ref,
  ...props
}: DrawerContentProps) {
  const focus = usePopupFocus({ ref, finalFocus });
  return (
    <DrawerPortal>
      <DrawerOverlay />
      <BaseDrawer.Viewport className="fixed inset-0 z-50 overflow-hidden">
        <BaseDrawer.Popup
          data-slot="drawer-content"
          {...props}
          {...focus}
          className={cn("drawer group/drawer", className)}
        >
          {showCloseButton && (
            <div className="flex shrink-0 justify-end px-3 pt-3 max-md:group-data-[swipe-direction=down]/drawer:hidden">
              <DrawerClose
                aria-label="Close"
                className={cn(buttonVariants({ variant: "icon", size: "iconXs" }), "size-6")}
              >
                <Icon name="IconCrossLarge" />
              </DrawerClose>
            </div>
          )}
          <div
            data-slot="drawer-handle"
            className="mx-auto mt-3 hidden h-1 w-[70px] shrink-0 rounded-full bg-border-strong max-md:group-data-[swipe-direction=down]/drawer:block"
          />
          <BaseDrawer.Content className="contents">{children}</BaseDrawer.Content>
        </BaseDrawer.Popup>
      </BaseDrawer.Viewport>
    </DrawerPortal>
  );
}

export function DrawerHeader({ className, ...props }: ComponentProps<"div">) {
  return (
    <div
      data-slot="drawer-header"
      {...props}
      className={cn(
        "flex flex-col gap-1 px-4 pt-2 pb-4 text-start",
        "max-md:group-data-[swipe-direction=down]/drawer:text-center max-md:group-data-[swipe-direction=up]/drawer:text-center",
        className,
      )}
    />
  );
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

export function DrawerDescription({ className, ...props }: PartProps<BaseDrawer.Description.Props>) {
  return (
    <BaseDrawer.Description
      data-slot="drawer-description"
      {...props}
      className={cn("text-secondary-foreground text-sm", className)}
    />
  );
}
