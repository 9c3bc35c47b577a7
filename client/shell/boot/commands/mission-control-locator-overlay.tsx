import { useState } from "react";
import { flushSync } from "react-dom";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { isDesktopApp, isMacUserAgent } from "@/client/core/device/device";
import { productLogoUrl } from "@/client/core/logos/logos";
import { env } from "@/shared/env/page-env";

/** Lets people find the main window among all others while Mission Control shows them. */
export function MissionControlLocatorOverlay() {
  return isDesktopApp() && isMacUserAgent() ? <Locator /> : null;
}

function Locator() {
  const [isVisible, setIsVisible] = useState(false);
  useBridgeEvent("main-window:mission-control-locator-state", (state) => {
    // It must be on screen before the system takes its picture of the window.
    flushSync(() => setIsVisible(state.isVisible));
  });
  if (!isVisible) return null;
  return (
    <div
      aria-hidden
      data-testid="main-window-mission-control-overlay"
      className="pointer-events-none fixed inset-0 z-[2147483647] flex flex-col items-center justify-center gap-4 bg-background"
    >
      <img src={productLogoUrl} alt="" className="size-28" />
      <span className="font-semibold text-[72px] text-foreground leading-none">Korvel</span>
      {!env.PROD && <span className="text-[36px] text-secondary-foreground leading-none">(Dev)</span>}
    </div>
  );
}
