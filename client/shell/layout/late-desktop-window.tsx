import { useState } from "react";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { PromptedStart } from "@/client/meetings/recording/use-start-recording-from-pill";

const desktopWindow = lateModule(() => import("./desktop-window"));

/** A window that opens for a recording is told so before it has the code for it. */
export function LateDesktopWindow() {
  const module = useLateModule(desktopWindow);
  const [promptedStart, setPromptedStart] = useState<PromptedStart>();
  useBridgeEvent("start-recording-from-pill", setPromptedStart);
  return module ? <module.DesktopWindow promptedStart={promptedStart} /> : null;
}
