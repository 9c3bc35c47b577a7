/*
 * Connects four channels of the bridge to the access and the service. Each handler checks the
 * sender before it does anything else. Reading and restarting go straight to the access, while
 * switching and asking go through the service, which has to end or order the control first.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import { assertTrustedAppSender } from "@/host/computer-use/service/trusted-sender";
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
  bridge.handle("computer-use:get-settings", (_payload, sender) => {
    assertTrustedAppSender(sender);
    return access.getComputerUseSettings();
  });
  bridge.handle("computer-use:set-enabled", ({ enabled }, sender) => {
    assertTrustedAppSender(sender);
    // Anything but a real true switches it off, so a malformed payload can't switch it on.
    return service.setEnabled(enabled === true);
  });
  bridge.handle("computer-use:request-permission", ({ permission }, sender) => {
    assertTrustedAppSender(sender);
    // The types don't hold for what arrives at run time, so other names are refused before the
    // service sees them.
    if (permission !== "accessibility" && permission !== "screen-recording") {
      throw new Error("There is no such permission");
    }
    return service.requestPermission(permission);
  });
  bridge.handle("computer-use:restart-for-screen-recording", (_payload, sender) => {
    assertTrustedAppSender(sender);
    return access.restartForScreenRecording();
  });
}
