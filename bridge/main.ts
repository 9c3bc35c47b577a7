// Runs in every window of the desktop client before its page.
import { readWindowArguments, type WindowIdentity } from "@/shared/bridge/window-arguments";
import { createBridge } from "./create-bridge";
import { trackZoom } from "./track-zoom";

const port = globalThis.korvelHostPort;
Reflect.deleteProperty(globalThis, "korvelHostPort");

// Frames inside a page show other people's content: they get no way to the host.
// Nor do small pages that came as their own address: they belong to the host, which runs them.
if (port && window.top === window && location.protocol !== "data:") {
  const bridge = createBridge(port, identify(port.arguments));
  Object.defineProperty(globalThis, "appBridge", { value: Object.freeze(bridge), enumerable: true });
  if (bridge.windowType === "main-app") trackZoom(port, bridge);
}

/** A window that doesn't know its kind must not go on as if it were a page in a browser. */
function identify(args: readonly string[]): WindowIdentity {
  try {
    return readWindowArguments(args);
  } catch (error) {
    window.stop();
    throw error;
  }
}
