import type { Windows } from "@/host/platform/window";
import type { FeaturesSnapshot } from "@/shared/bridge/payloads/features";
import type { HostBridge } from "./host-bridge";

/**
 * The primary window asks the service what is switched on. The host keeps its last answer and passes it on to the
 * other windows.
 */
export class FeaturesRelay {
  #latest: FeaturesSnapshot | null = null;

  constructor(bridge: HostBridge, windows: Windows) {
    bridge.handle("get-features-config", () => this.#latest);
    bridge.listen("features-config-loaded", (snapshot, sender) => {
      if (sender.kind !== "primary") return;
      this.#latest = snapshot;
      for (const window of windows.all()) {
        if (window !== sender.window) bridge.sendToWindow(window, "features-config-updated", snapshot);
      }
    });
    bridge.listen("request-features-config-refresh", () =>
      bridge.sendToPrimaryWindow("features-config-refresh-requested"),
    );
  }

  isOn(handle: string): boolean {
    return this.#latest?.featuresConfig.features[handle] === true;
  }
}
