/*
 * Lets pages read the current activity and stop the control over the bridge, each time after a
 * check of the sender, so a check that throws keeps the call from the service.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";
import { assertTrustedAppSender } from "./trusted-sender";

/** What pages ask of the control of the desktop. */
export function registerComputerUseChannels(
  bridge: Pick<HostBridge, "handle">,
  service: { getActivity(): ComputerUseActivity | null; stop(): Promise<unknown> },
): void {
  bridge.handle("computer-use:get-activity", (_payload, sender) => {
    assertTrustedAppSender(sender);
    return service.getActivity();
  });
  bridge.handle("computer-use:stop", async (_payload, sender) => {
    assertTrustedAppSender(sender);
    await service.stop();
    return undefined;
  });
}
