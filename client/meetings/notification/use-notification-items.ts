import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { NotificationItem } from "@/shared/bridge/payloads/meetings";

/** The next card may be on its way. */
const CLOSE_EMPTY_MS = 1000;

/** The cards as the host last sent them, front first. A window without any is closed. */
export function useNotificationItems(): readonly NotificationItem[] {
  const [items, setItems] = useState<readonly NotificationItem[]>();
  useEffect(() => {
    // What is heard meanwhile is newer than the answer.
    let isAnswerNews = true;
    const show = (next: readonly NotificationItem[]) => {
      isAnswerNews = false;
      setItems(next);
    };
    const ends = [
      appBridge.on("notification-window:set-data", (item) => show(item ? [item] : [])),
      appBridge.on("notification-window:set-stack-data", show),
      appBridge.on("mic-activity", ({ isMicActive }) =>
        setItems((shown) => shown?.map((item) => ({ ...item, isMicActive }))),
      ),
    ];
    appBridge
      .invoke("notification-window:get-stack-data")
      .catch((error) => appBridge.logger.warn("Could not ask for the notifications", { error }))
      .then((answer) => {
        if (isAnswerNews) show(answer ?? []);
      });
    return () => {
      isAnswerNews = false;
      for (const end of ends) end();
    };
  }, []);

  const isEmpty = items?.length === 0;
  useEffect(() => {
    if (!isEmpty) return undefined;
    const timer = setTimeout(() => appBridge.send("notification-window:close"), CLOSE_EMPTY_MS);
    return () => clearTimeout(timer);
  }, [isEmpty]);
  return items ?? [];
}
