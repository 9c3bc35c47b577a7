/*
 * Keeps a copy of the host's Computer Use settings and sends changes to it over the bridge. A load
 * runs on mount and when the window regains focus; successful loads and changes end in `take`,
 * failed changes in `fail`. The copy is not altered ahead of an answer, so a click alone doesn't
 * change what is shown.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { cleanBridgeErrorMessage } from "@/client/core/bridge/clean-bridge-error-message";
import { useWindowFocus } from "@/client/core/ui/use-window-focus";
import type { ComputerUseSettings } from "@/shared/bridge/payloads/computer-use";

export type ComputerUsePermission = "accessibility" | "screen-recording";

/** What the host says of Computer Use, and what can be asked of it. */
export function useComputerUseSettings() {
  /** Null until the host has answered. */
  const [settings, setSettings] = useState<ComputerUseSettings | null>(null);
  const [loadError, setLoadError] = useState<string | null>(null);
  // Kept apart from `loadError` because `take` clears only that one: after a failed change the
  // reload may succeed, and the reason must still be readable.
  const [updateError, setUpdateError] = useState<string | null>(null);
  const [isSwitching, setIsSwitching] = useState(false);
  const [requested, setRequested] = useState<ComputerUsePermission | null>(null);
  const [isRestarting, setIsRestarting] = useState(false);

  // An undefined answer is stored as null, the same as not loaded yet.
  const take = (answer: ComputerUseSettings | undefined) => {
    setSettings(answer ?? null);
    setLoadError(null);
  };
  const load = () => {
    appBridge
      .invoke("computer-use:get-settings")
      .then(take, (error) => setLoadError(cleanBridgeErrorMessage(error)));
  };
  const fail = (error: unknown) => {
    setUpdateError(cleanBridgeErrorMessage(error));
    // A failed change may leave the host in either state, so it is asked again instead of being
    // guessed at.
    load();
  };

  const loadFirst = useEffectEvent(load);
  // The effect event lets the load run on mount without `load` as a dependency; that function is
  // new with each render and would start the effect again.
  useEffect(() => loadFirst(), []);
  // The system's own settings may have changed meanwhile.
  useWindowFocus({ onFocus: load });

  return {
    settings,
    error:
      (updateError && `Korvel could not update Computer Use: ${updateError}`) ??
      (loadError && `Korvel could not load Computer Use: ${loadError}`),
    isSwitching,
    /** The permission that the system is being asked for. */
    requested,
    isRestarting,

    setEnabled(enabled: boolean): void {
      setUpdateError(null);
      // Both outcomes pass through `finally`, so the switch is freed after a failure too, without
      // waiting for the reload.
      setIsSwitching(true);
      appBridge
        .invoke("computer-use:set-enabled", { enabled })
        .then(take, fail)
        .finally(() => setIsSwitching(false));
    },

    requestPermission(permission: ComputerUsePermission): void {
      setUpdateError(null);
      setRequested(permission);
      appBridge
        .invoke("computer-use:request-permission", { permission })
        .then(take, fail)
        .finally(() => setRequested(null));
    },

    restart(): void {
      setUpdateError(null);
      // Stays set when the host answers true, so the button can't be pressed again while the app
      // goes down. Another answer or an error frees it.
      setIsRestarting(true);
      appBridge.invoke("computer-use:restart-for-screen-recording").then(
        // One that restarts needs no other word.
        (restarts) => setIsRestarting(restarts === true),
        (error) => {
          setIsRestarting(false);
          fail(error);
        },
      );
    },
  };
}
