import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { useHostValue } from "@/client/core/bridge/use-host-value";

interface JoinShortcutOptions {
  /** The card whose button the shortcut presses; none while that has nothing to do. */
  readonly uuid: string | undefined;
  readonly onPress: () => void;
}

/** Offers a card's button to the shortcut that works in every program. Answers its keys while it is registered. */
export function useJoinShortcut({ uuid, onPress }: JoinShortcutOptions): string | null {
  const status = useHostValue({
    channel: "meeting-join-shortcut-status-changed",
    ask: () => appBridge.invoke("get-meeting-join-shortcut-status"),
    failure: "Failed to load meeting join shortcut status",
    isNeeded: uuid !== undefined,
  });
  const isAvailable = uuid !== undefined && status?.registered === true;
  useEffect(() => {
    if (!isAvailable) return undefined;
    const tell = (available: boolean) =>
      appBridge.send("notification-window:set-join-shortcut-available", { uuid, available });
    tell(true);
    return () => void tell(false);
  }, [uuid, isAvailable]);
  useBridgeEvent("notification-window:join-shortcut-pressed", (pressed) => {
    if (pressed.uuid === uuid) onPress();
  });
  return isAvailable ? status.accelerator : null;
}
