import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";

/** Whether the system starts the client when the user logs in; null until the host has told. */
export function useOpenAtLogin() {
  const [isOn, setIsOn] = useState<boolean | null>(null);
  useEffect(() => {
    appBridge
      .invoke("get-open-at-login")
      .then((answer) => setIsOn(answer ?? null))
      .catch((error) => appBridge.logger.warn("Could not ask whether the client opens at login", { error }));
  }, []);
  const setOpenAtLogin = (openAtLogin: boolean) => {
    setIsOn(openAtLogin);
    appBridge.send("set-open-at-login", { openAtLogin });
  };
  return [isOn, setOpenAtLogin] as const;
}
