/*
 * Draws the toasts of the shared `toastManager` in a portal at one edge of the window. Once
 * mounted, it calls `openToastManager`, which hands over the toasts that were waiting; later ones
 * go straight to the provider. When it unmounts, new toasts are kept waiting again.
 */
import { Toast } from "@base-ui/react/toast";
import { type CSSProperties, useEffect } from "react";
import { cn } from "@/client/kit/cn";
import { ToastContent } from "./toast-content";
import { openToastManager, type ToastData, toastManager } from "./toast-manager";
import type { ToasterProps } from "./toaster";
import { makeRoomBelow } from "./use-room-below-toasts";
import "./toast-stack.css";

type SwipeDirection = "up" | "down" | "left" | "right";

/** The window's toasts, and what they listen to. */
export function ToastStack(props: ToasterProps) {
  // The provider below listens by the time this runs.
  useEffect(openToastManager, []);
  return (
    <Toast.Provider toastManager={toastManager}>
      <Toasts {...props} />
    </Toast.Provider>
  );
}

function Toasts({ position = "bottom-right", expand = false, gap = 8, className }: ToasterProps) {
  const { toasts } = Toast.useToastManager<ToastData>();
  // "bottom-right" gives the edge "bottom" and the side "right".
  const [edge, side] = position.split("-");
  // `makeRoomBelow` is one function for the whole module, so React calls it on mounting and
  // unmounting and not on every render. `expand || undefined` leaves the attribute out, since
  // React would write a false one as `data-expand="false"`, which still matches `[data-expand]`.
  return (
    <Toast.Portal>
      <Toast.Viewport
        ref={makeRoomBelow}
        className={cn("toaster", className)}
        data-edge={edge}
        data-side={side}
        data-expand={expand || undefined}
        style={{ "--toast-gap": `${gap}px` } as CSSProperties}
      >
        {toasts.map(({ data, ...toast }) => (
          <Toast.Root
            key={toast.id}
            toast={toast}
            swipeDirection={swipeDirections(position)}
            className={cn(
              "toast rounded-lg bg-popover text-foreground text-sm shadow-popover",
              data?.className,
            )}
          >
            <Toast.Content className="toast-body relative flex items-start p-3">
              {data && <ToastContent id={toast.id} {...data} />}
            </Toast.Content>
          </Toast.Root>
        ))}
      </Toast.Viewport>
    </Toast.Portal>
  );
}

/** Towards the edges of the window that the stack stands at. */
function swipeDirections(position: NonNullable<ToasterProps["position"]>): SwipeDirection[] {
  // "top-left" gives up and left, "bottom-center" down alone, as a centred stack stands at neither
  // side.
  const away = position.startsWith("top") ? "up" : "down";
  if (position.endsWith("center")) return [away];
  return [away, position.endsWith("left") ? "left" : "right"];
}
