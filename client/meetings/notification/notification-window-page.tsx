/*
 * Wires the list of notification items to the card stack, inside an error boundary that takes the
 * front card's id as its reset key. Toasts share that boundary.
 */
import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { Toaster } from "@/client/kit/feedback/toaster";
import { WindowErrorBoundary } from "@/client/kit/feedback/window-error-boundary";
import { OverlayCloseEventContext } from "@/client/kit/menus/overlay-close";
import { NotificationStack } from "./notification-stack";
import { useNotificationItems } from "./use-notification-items";

/** The small window at the top right of the screen, which holds the cards of meetings. */
export function NotificationWindowPage() {
  useEffect(() => appBridge.logger.info("Mounting notification window"), []);
  // Read above the boundary, which therefore can't catch an error thrown by this hook.
  const items = useNotificationItems();
  return (
    <OverlayCloseEventContext value={true}>
      <WindowErrorBoundary windowType="notification" resetKey={items[0]?.uuid}>
        <NotificationStack items={items} />
        <Toaster />
      </WindowErrorBoundary>
    </OverlayCloseEventContext>
  );
}
