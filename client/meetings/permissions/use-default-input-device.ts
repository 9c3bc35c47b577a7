import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { InputDevice } from "@/shared/bridge/payloads/meetings";

/** The microphone that the system gives programs at present; null while it isn't known, or when there is none. */
export function useDefaultInputDevice(): InputDevice | null {
  const [device, setDevice] = useState<InputDevice | null>(null);
  useEffect(() => {
    // What is heard meanwhile is newer than the answer.
    let isAnswerNews = true;
    const stopListening = appBridge.on("default-input-device-changed", (next) => {
      isAnswerNews = false;
      setDevice(next);
    });
    appBridge
      .invoke("get-default-input-device")
      .then((answer) => {
        if (answer && isAnswerNews) setDevice(answer);
      })
      .catch((error) => appBridge.logger.warn("Could not ask for the microphone in use", { error }));
    return () => {
      isAnswerNews = false;
      stopListening();
    };
  }, []);
  return device;
}
