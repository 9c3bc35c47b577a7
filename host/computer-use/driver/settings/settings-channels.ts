import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { ComputerUseSettings } from "@/shared/bridge/payloads/computer-use";
import type { ComputerUseAccess, PermissionRequests } from "./computer-use-access";

export interface SettingsChannelsOptions {
  readonly access: Pick<ComputerUseAccess, "getComputerUseSettings" | "restartForScreenRecording">;
  readonly service: Pick<PermissionRequests, "requestPermission"> & {
    /** Ends the control before it switches off. */
    setEnabled(enabled: boolean): Promise<ComputerUseSettings>;
  };
}

/** What the row "Computer use" of the settings asks for. */
export function registerComputerUseSettingsChannels(
  bridge: HostBridge,
  { access, service }: SettingsChannelsOptions,
): void {
  bridge.handle("computer-use:get-settings", () => access.getComputerUseSettings());
  bridge.handle("computer-use:set-enabled", ({ enabled }) => service.setEnabled(enabled === true));
  bridge.handle("computer-use:request-permission", ({ permission }) => {
    if (permission !== "accessibility" && permission !== "screen-recording") {
      throw new Error("There is no such permission");
    }
    return service.requestPermission(permission);
  });
  bridge.handle("computer-use:restart-for-screen-recording", () => access.restartForScreenRecording());
}
