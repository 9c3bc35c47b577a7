/*
 * Lets pages ask about the control of the desktop and end it.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { HostParts } from "./host-parts";

/** What pages ask of the control of the desktop. */
export function registerPartChannels(
  bridge: HostBridge,
  { computerUseService }: Pick<HostParts, "computerUseService">,
): void {
  bridge.handle("computer-use:get-activity", () => computerUseService.activity);
  bridge.handle("computer-use:stop", async () => {
    // Awaited, so a stop that nobody confirms rejects the handler too; the service's own result
    // isn't passed on.
    await computerUseService.stop();
    return undefined;
  });
}
