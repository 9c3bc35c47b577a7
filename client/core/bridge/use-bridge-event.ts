import { useEffect, useEffectEvent } from "react";
import type { HostMessage, HostMessages } from "@/shared/bridge/channels";
import { appBridge } from "./app-bridge";

/** Hears the host's messages on one channel or several while the view is mounted. */
export function useBridgeEvent<C extends HostMessage>(
  channels: C | readonly C[],
  handler: (payload: HostMessages[C]) => void,
): void {
  const hear = useEffectEvent(handler);
  useEffect(() => {
    const list = typeof channels === "string" ? [channels] : channels;
    const ends = list.map((channel) => appBridge.on(channel, (payload) => hear(payload)));
    return () => {
      for (const end of ends) end();
    };
  }, [channels]);
}
