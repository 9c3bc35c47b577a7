import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import type { ShortcutStatus } from "@/shared/bridge/payloads/shortcuts";

interface JoinShortcutOptions {
  /** The card whose button the shortcut presses; none while that has nothing to do. */
  readonly uuid: string | undefined;
  readonly onPress: () => void;
}

/** Offers a card's button to the shortcut that works in every program. Answers its keys while it is registered. */
export function useJoinShortcut({ uuid, onPress }: JoinShortcutOptions): string | null {
  const status = useShortcutStatus(uuid !== undefined);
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

function useShortcutStatus(isNeeded: boolean): ShortcutStatus | null {
  const [status, setStatus] = useState<ShortcutStatus | null>(null);
  useEffect(() => {
    if (!isNeeded) return undefined;
    // What is heard meanwhile is newer than the answer.
    let isAnswerNews = true;
    const stopListening = appBridge.on("meeting-join-shortcut-status-changed", (next) => {
      isAnswerNews = false;
      setStatus(next);
    });
    appBridge
      .invoke("get-meeting-join-shortcut-status")
      .then((answer) => {
        if (answer && isAnswerNews) setStatus(answer);
      })
      .catch((error) => appBridge.logger.warn("Failed to load meeting join shortcut status", { error }));
    return () => {
      isAnswerNews = false;
      stopListening();
    };
  }, [isNeeded]);
  return status;
}
