import { useEffect, useRef, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { PermissionState, RecordingPermissions } from "@/shared/bridge/payloads/meetings";

type Permission = keyof RecordingPermissions;

/**
 * What the system lets the client record; null until the host has told. It is asked again whenever the user comes back
 * to the window, for they may come from the system's settings.
 */
export function useRecordingPermissions() {
  const [permissions, setPermissions] = useState<RecordingPermissions | null>(null);
  /** Counts what was asked and what was told: an answer that something newer has overtaken says nothing. */
  const newest = useRef(0);

  useEffect(() => {
    const ask = async () => {
      const turn = ++newest.current;
      try {
        const answer = await appBridge.invoke("get-permissions-status");
        if (answer && turn === newest.current) setPermissions(answer);
      } catch (error) {
        appBridge.logger.warn("Could not read what may be recorded", { error });
      }
    };
    void ask();
    window.addEventListener("focus", ask);
    return () => {
      window.removeEventListener("focus", ask);
      newest.current++;
    };
  }, []);

  const setPermission = (permission: Permission, state: PermissionState) => {
    newest.current++;
    setPermissions((current) => ({
      microphone: "not-determined",
      audioCapture: "not-determined",
      ...current,
      [permission]: state,
    }));
  };
  return { permissions, setPermission };
}
