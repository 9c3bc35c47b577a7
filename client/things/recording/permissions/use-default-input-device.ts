import { appBridge } from "@/client/core/bridge/app-bridge";
import { useHostValue } from "@/client/core/bridge/use-host-value";
import type { InputDevice } from "@/shared/bridge/payloads/meetings";

/** The microphone that the system gives programs at present; null while it isn't known, or when there is none. */
export function useDefaultInputDevice(): InputDevice | null {
  return useHostValue({
    channel: "default-input-device-changed",
    ask: () => appBridge.invoke("get-default-input-device"),
    failure: "Could not ask for the microphone in use",
  });
}
