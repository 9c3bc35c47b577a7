import type { AppBridge } from "@/shared/bridge/bridge";
import type { HostPort } from "@/shared/bridge/host-port";

/** Pages scale what must keep its size on the screen, such as the room for the window's buttons, by this variable. */
const ZOOM_VARIABLE = "--desktop-zoom-factor";

export function trackZoom(port: HostPort, bridge: AppBridge): void {
  let last: number | undefined;
  const update = () => {
    const factor = port.zoomFactor();
    if (factor === last) return;
    last = factor;
    document.documentElement.style.setProperty(ZOOM_VARIABLE, String(factor));
    bridge.send("page-zoom-changed");
  };
  document.addEventListener("DOMContentLoaded", update);
  window.addEventListener("resize", update);
}
